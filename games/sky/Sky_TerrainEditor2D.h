#pragma once

#include <span>
#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/core/Random.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/scene/Component.h"

namespace App {

// One strip of ground: columns between a base line and a surface that is raised into random hills.
//
// It may have a cap, a textured band along the surface; the smart form of it only lies on the
// flatter stretches, with an end piece at either side. An edge collider on the same object follows
// the surface. A strip is built once and then reshaped as often as it is used again:
//
//     auto& strip = object.Add<Sky_TerrainEditor2D>();
//     strip.Resolution = 4;
//     strip.Create();
//     strip.RandomizeTerrain(last.GetLastVertexPos().Y);
class Sky_TerrainEditor2D final : public Component {
public:
    // Vertices of one stretch of smart cap, the upper and the lower one of each column in turn.
    struct SmartCapArea {
        std::vector<Vector3> VertsPoints;
        int MainSegmentsCount = 0;
        // The right edge of its last tile, when the tiles end in the middle of the picture.
        std::vector<Vector3> CorruptedTilesVertsPoints;
    };

    // In world units; columns for each of them.
    int Width = 50;
    int Height = 50;
    int Resolution = 1;
    std::string SortingLayerName = "Default";
    int OrderInLayer = 0;
    Color MainColor;
    int MainTextureSize = 15;  // how often the picture repeats over the strip

    float RndHeight = 25;
    int RndHillsCount = 5;
    float RndAmplitude = 5;

    bool GenerateCap = false;
    std::shared_ptr<const Picture> CapMaterial;
    int CapTextureTiling = 15;
    Color CapColor;
    std::string CapSortingLayerName = "Default";
    int CapOrderInLayer = 0;
    float CapHeight = 1;
    float CapOffset = 0;
    bool SmartCap = true;
    float SmartCapCutHeight = 1;  // neighbouring columns that differ by less are flat
    float SmartCapSideSegmentsWidth = 1;
    Vector2 SmartCapSegmentsUv{0.125f, 0.875f};  // where the end pieces end and begin in the picture

    bool RealtimeDeformEnabled = false;
    bool RealtimeDeformUpdateUv = true;
    bool RealtimeDeformUpdateColliders = true;
    bool FixSides = false;
    float LeftFixedPoint = 25;
    float RightFixedPoint = 25;
    bool Generate3DCollider = false;
    float Collider3DWidth = 5;

    void Create();
    static Sky_TerrainEditor2D& InstantiateTerrain2D(Scene& scene, Vector3 position, int width = 50, int height = 50,
                                                     int resolution = 1);

    // New hills; the second form begins at that height, to continue another strip.
    void RandomizeTerrain();
    void RandomizeTerrain(float leftInitialHeight);
    float GetRandomHeightPoint() const;

    // Takes a point for each column and keeps them within the strip's height.
    void ApplyDeform(std::span<Vector3> newPath);
    // Takes all vertices, as GetVertsPos gives them. The edge collider stays as it was.
    void EditTerrain(std::vector<Vector3> newVertsPos);

    // The surface, in the strip's own space or in the world.
    std::vector<Vector3> GetPath(bool isRelative) const;
    Vector3 GetLastVertexPos() const { return vertices[vertices.size() - 2]; }
    const std::vector<Vector3>& GetVertsPos() const { return vertices; }
    const std::vector<SmartCapArea>& GetSmartCapAreas() const { return smartCapAreas; }
    // What is drawn of them; nothing while there is none.
    const Mesh* GetMesh() const;
    const Mesh* GetCapMesh() const;
    // A ribbon along the surface with a depth.
    const Mesh& GetCollider3D() const { return collider3D; }

    void SetSortingLayerAndOrder();
    void UpdateCollider2D();
    void UpdateCap();
    void UpdateCollider3D();

private:
    int ColumnCount() const { return Width * Resolution + 1; }
    void RaiseHills(float target);
    void FillMesh();
    void UpdateUv();
    void UpdateCapSmart(Mesh& mesh);
    void FindFlatAreas();
    void AddEndPieces(SmartCapArea& area) const;
    void AddTiles(SmartCapArea& area, Mesh& mesh) const;
    void FixEnds();

    std::vector<Vector3> vertices;  // of each column the one on the surface, then the one at the base
    MeshRenderer* renderer = nullptr;
    MeshRenderer* cap = nullptr;
    std::vector<SmartCapArea> smartCapAreas;
    Mesh collider3D;
};

}  // namespace App
