/*
 * Keeps a strip of ground as one list of vertices and derives from it what is drawn and what is
 * collided with. Create lays level columns and finds or adds the renderer, so it has to run before
 * any reshaping. RandomizeTerrain, ApplyDeform and EditTerrain then change the vertices and refill
 * the mesh, the cap and, as far as they are wanted, texture coordinates and colliders. The surface
 * vertex of a column has an even index and its base vertex the odd one after it, which the loops
 * here rely on.
 */
#include "games/sky/Sky_TerrainEditor2D.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Loop.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"

namespace App {

namespace {

// Sets the cap slightly apart in depth from the strip, whose columns Create lays at depth 0.
constexpr float CapDepth = -0.01f;

// Two triangles between each pair of neighbouring columns, which are seen from the front or from above.
void FillBand(Mesh& mesh, std::size_t vertexCount, bool isFront = true) {
    // The indices depend only on the number of vertices, so a band that is reshaped but keeps its
    // columns needs no new ones. Four vertices give 6 indices: 2, 1, 0 and 1, 2, 3 from the front,
    // or 0, 1, 2 and 3, 2, 1 from above. The test does not see isFront, so a mesh has to keep to
    // one side.
    if (mesh.Triangles.size() == 3 * vertexCount - 6) return;
    mesh.Triangles.clear();
    for (std::uint32_t k = 0; k + 2 < vertexCount; ++k) {
        const auto [first, last] = (k % 2 == 0) == isFront ? std::pair(k + 2, k) : std::pair(k, k + 2);
        mesh.Triangles.insert(mesh.Triangles.end(), {first, k + 1, last});
    }
}

}  // namespace

void Sky_TerrainEditor2D::Create() {
    vertices.clear();
    for (int column = 0; column < ColumnCount(); ++column) {
        // At a Resolution of 4 the columns stand 0.25 apart; a Width of 50 then has 201 of them,
        // from X 0 to 50.
        const float x = static_cast<float>(column) / static_cast<float>(Resolution);
        vertices.emplace_back(x, static_cast<float>(Height) * 0.5f);
        vertices.emplace_back(x, 0.0f);
    }
    FixEnds();
    // A renderer from an earlier call or one already on the object is taken over, so calling
    // Create again adds no second one.
    if (renderer == nullptr) renderer = Object().Get<MeshRenderer>();
    if (renderer == nullptr) renderer = &Object().Add<MeshRenderer>();
    FillMesh();
    UpdateUv();
    SetSortingLayerAndOrder();
    UpdateCollider2D();
    UpdateCap();
    UpdateCollider3D();
}

Sky_TerrainEditor2D& Sky_TerrainEditor2D::InstantiateTerrain2D(Scene& scene, Vector3 position, int width, int height,
                                                               int resolution) {
    return scene.Build(nullptr, [&](GameObject& root) -> Sky_TerrainEditor2D& {
        root.Name = "New Terrain 2D";
        root.Transform.Position = position;
        // The sizes have to be set before Create, which lays out the columns from them.
        auto& made = root.Add<Sky_TerrainEditor2D>();
        made.Width = width;
        made.Height = height;
        made.Resolution = resolution;
        made.Create();
        return made;
    });
}

void Sky_TerrainEditor2D::FixEnds() {
    if (!FixSides) return;
    vertices.front().Y = LeftFixedPoint;
    // The last vertex is at the base, so the surface ends at the one before it: index 400 of 402
    // vertices. Only the heights are changed here; callers refill the mesh afterwards.
    vertices[vertices.size() - 2].Y = RightFixedPoint;
}

float Sky_TerrainEditor2D::GetRandomHeightPoint() const {
    // A height of 25 with an amplitude of 5 draws from 20 to 30. The limits keep the surface a
    // little above the base and no higher than the strip.
    const float low = std::max(RndHeight - RndAmplitude, 0.1f);
    const float high = std::min(RndHeight + RndAmplitude, static_cast<float>(Height));
    return Loop::Current().GetRandom().Range(low, high);
}

void Sky_TerrainEditor2D::RandomizeTerrain() {
    // With fixed sides this one draw is the first hill's height. Without them it becomes the left
    // end, and a second draw gives the hill.
    float target = GetRandomHeightPoint();
    vertices.front().Y = FixSides ? LeftFixedPoint : target;
    if (!FixSides) target = GetRandomHeightPoint();
    RaiseHills(target);
    // The right end is wherever the hills ran out. Storing it keeps a later FixEnds or ApplyDeform
    // from pulling the end to an older height.
    if (FixSides) RightFixedPoint = GetLastVertexPos().Y;
}

void Sky_TerrainEditor2D::RandomizeTerrain(float leftInitialHeight) {
    // The given height is taken as it is, without limits, so that it meets the neighbouring strip
    // exactly. The fixed points stay as they were.
    vertices.front().Y = leftInitialHeight;
    RaiseHills(GetRandomHeightPoint());
}

// Each hill begins level and then nears its height, the faster the farther it is.
void Sky_TerrainEditor2D::RaiseHills(float target) {
    // A Width of 50 at Resolution 4 with 5 hills gives 40 columns to a hill. With more hills than
    // columns the division yields 0, which the lower limit turns into 1. RndHillsCount must not be
    // 0.
    const int columnsPerHill = std::max(1, Width * Resolution / RndHillsCount);
    int column = 0;
    for (std::size_t i = 2; i < vertices.size(); i += 2, ++column) {
        if (column >= columnsPerHill) {
            target = GetRandomHeightPoint();
            column = 0;
        }
        // The share of the remaining height that a column climbs. With 40 columns to a hill and a
        // Resolution of 4 it grows from 0 to 39 / 40 / 4, about 0.24, so with 10 still to go the
        // last column climbs about 2.4. A new hill starts again at 0, which leaves no kink where
        // the target changes.
        const float share =
            std::clamp(static_cast<float>(column) / static_cast<float>(columnsPerHill) / static_cast<float>(Resolution),
                       0.0f, 1.0f);
        const float before = vertices[i - 2].Y;
        vertices[i].Y = before + (target - before) * share;
    }
    FillMesh();
    UpdateUv();
    UpdateCap();
    UpdateCollider2D();
    UpdateCollider3D();
}

void Sky_TerrainEditor2D::ApplyDeform(std::span<Vector3> newPath) {
    // A path needs one point for each column, 201 for 402 vertices; another length is ignored
    // without a change.
    if (!RealtimeDeformEnabled || newPath.size() * 2 != vertices.size()) return;
    if (FixSides) {
        newPath.front().Y = LeftFixedPoint;
        newPath.back().Y = RightFixedPoint;
    }
    for (std::size_t i = 0; i < newPath.size(); ++i) {
        // The limited heights are written back into the caller's points as well, so these match
        // the strip afterwards. Fixed ends pass through the same limits.
        newPath[i].Y = std::clamp(newPath[i].Y, 0.0f, static_cast<float>(Height));
        vertices[2 * i] = newPath[i];
    }
    FillMesh();
    if (RealtimeDeformUpdateUv) UpdateUv();
    UpdateCap();
    if (!RealtimeDeformUpdateColliders) return;
    UpdateCollider2D();
    UpdateCollider3D();
}

void Sky_TerrainEditor2D::EditTerrain(std::vector<Vector3> newVertsPos) {
    // Only the count is checked. Heights are not limited to the strip as in ApplyDeform.
    if (newVertsPos.size() != vertices.size()) return;
    vertices = std::move(newVertsPos);
    FixEnds();
    FillMesh();
    UpdateUv();
    SetSortingLayerAndOrder();
    UpdateCap();
    UpdateCollider3D();
}

void Sky_TerrainEditor2D::FillMesh() {
    Mesh& mesh = renderer->Mesh;
    mesh.Vertices = vertices;
    mesh.Colors.assign(vertices.size(), MainColor);
    mesh.IsSoft = GenerateCap;  // which hides the edge
    FillBand(mesh, vertices.size());
}

void Sky_TerrainEditor2D::UpdateUv() {
    std::vector<Vector2>& uv = renderer->Mesh.Uv;
    uv.resize(vertices.size());
    const auto size = static_cast<float>(MainTextureSize);
    for (std::size_t i = 0; i < uv.size(); ++i) {
        // Rounding down to an even index gives both vertices of a column the same horizontal
        // coordinate. Heights are divided by Width, not Height, so the picture has one scale both
        // ways: at a Width of 50 and a size of 15, one unit is 0.3 across and 0.3 up.
        const auto top = static_cast<float>(i / 2 * 2);
        uv[i] = {top / static_cast<float>(uv.size() - 2) * size, vertices[i].Y / static_cast<float>(Width) * size};
    }
}

const Mesh* Sky_TerrainEditor2D::GetMesh() const {
    return renderer != nullptr ? &renderer->Mesh : nullptr;
}

const Mesh* Sky_TerrainEditor2D::GetCapMesh() const {
    // The flag is tested too, because after it is switched off the old cap remains until the next
    // UpdateCap.
    return GenerateCap && cap != nullptr ? &cap->Mesh : nullptr;
}

std::vector<Vector3> Sky_TerrainEditor2D::GetPath(bool isRelative) const {
    // Only the position is added; a rotation or scale of the object does not enter.
    const Vector3 position = isRelative ? Vector3() : Object().WorldPosition();
    std::vector<Vector3> path;
    path.reserve(vertices.size() / 2);
    for (std::size_t i = 0; i < vertices.size(); i += 2) path.push_back(vertices[i] + position);
    return path;
}

void Sky_TerrainEditor2D::SetSortingLayerAndOrder() {
    renderer->SortingLayer = SortingLayerName;
    renderer->OrderInLayer = OrderInLayer;
    if (cap == nullptr) return;
    cap->SortingLayer = CapSortingLayerName;
    cap->OrderInLayer = CapOrderInLayer;
}

void Sky_TerrainEditor2D::UpdateCollider2D() {
    auto* collider = Object().Get<Collider>();
    // A collider is never added here, so a strip whose object has none stays without collision.
    if (collider == nullptr) return;
    EdgeShape edge;
    edge.Points.reserve(vertices.size() / 2);
    for (std::size_t i = 0; i < vertices.size(); i += 2) edge.Points.push_back(vertices[i].Flat());
    collider->SetShape(std::move(edge));
}

void Sky_TerrainEditor2D::UpdateCap() {
    if (!GenerateCap) {
        // The pointer is cleared along with the child, so that switching the cap on again builds a
        // new one.
        if (cap != nullptr) std::exchange(cap, nullptr)->Object().Destroy();
        return;
    }
    if (cap == nullptr) {
        cap = &Object().AddChild("Cap").Add<MeshRenderer>();
        cap->Material.Repeats = true;
        // The sorting set in Create came before this child existed, so it is applied once more.
        SetSortingLayerAndOrder();
    }
    cap->Picture = CapMaterial;
    Mesh& mesh = cap->Mesh;
    mesh.IsSoft = CapMaterial != nullptr;  // its picture fades out
    if (SmartCap) {
        UpdateCapSmart(mesh);
        return;
    }
    mesh.Vertices.resize(vertices.size());
    mesh.Uv.resize(vertices.size());
    for (std::size_t i = 0; i < vertices.size(); i += 2) {
        const Vector3 surface = vertices[i];
        // Runs from 0 to CapTextureTiling over the strip, which needs the repeating material: with
        // 12 tiles, index 200 of 402 vertices gets 6.
        const float u =
            static_cast<float>(i) / static_cast<float>(vertices.size() - 2) * static_cast<float>(CapTextureTiling);
        // The band is measured straight down, not across the slope. A surface at 6 with a height
        // of 1 and an offset of 0.25 gives a band from 6.25 to 5.25.
        mesh.Vertices[i] = {surface.X, surface.Y + CapOffset, CapDepth};
        mesh.Vertices[i + 1] = {surface.X, surface.Y - CapHeight + CapOffset, CapDepth};
        mesh.Uv[i] = {u, 1};
        mesh.Uv[i + 1] = {u, 0};
    }
    FillBand(mesh, vertices.size());
    mesh.Colors.assign(vertices.size(), CapColor);
}

void Sky_TerrainEditor2D::UpdateCapSmart(Mesh& mesh) {
    // The stretches must be found first and get their end pieces before their tiles, because
    // AddTiles treats the outermost quads as ends.
    FindFlatAreas();
    mesh.Clear();
    for (SmartCapArea& area : smartCapAreas) {
        AddEndPieces(area);
        AddTiles(area, mesh);
    }
    mesh.Colors.assign(mesh.Vertices.size(), CapColor);
}

void Sky_TerrainEditor2D::FindFlatAreas() {
    smartCapAreas.clear();
    bool isOpen = false;
    // The count comes from Width and Resolution, so after a change of either, Create has to run
    // before this. At least two columns are needed, as the last one is compared with the one
    // before it.
    const auto count = static_cast<std::size_t>(ColumnCount());
    for (std::size_t column = 0; column < count; ++column) {
        const Vector3 top = vertices[2 * column];
        const float neighbour = vertices[2 * (column + 1 < count ? column + 1 : column - 1)].Y;
        const bool isFlat = std::abs(top.Y - neighbour) < SmartCapCutHeight;
        if (isFlat && !isOpen) smartCapAreas.emplace_back();
        // The column after the last flat one still belongs to the stretch, as its right edge. With
        // heights 5, 5.2, 5.4 and 8 and a cut of 1, the first three columns form a stretch of two
        // segments.
        if (isFlat || isOpen) {
            std::vector<Vector3>& points = smartCapAreas.back().VertsPoints;
            points.emplace_back(top.X, top.Y + CapOffset, CapDepth);
            points.emplace_back(top.X, top.Y - CapHeight + CapOffset, CapDepth);
        }
        isOpen = isFlat;
    }
    for (SmartCapArea& area : smartCapAreas) {
        area.MainSegmentsCount = (static_cast<int>(area.VertsPoints.size()) - 2) / 2;
    }
    // As there are Resolution segments to a world unit, this drops stretches shorter than one
    // unit. End pieces are not in yet and do not count.
    std::erase_if(smartCapAreas, [this](const SmartCapArea& area) { return area.MainSegmentsCount < Resolution; });
}

// They continue the slope of the outermost columns.
void Sky_TerrainEditor2D::AddEndPieces(SmartCapArea& area) const {
    std::vector<Vector3>& points = area.VertsPoints;
    const auto beyond = [this](const Vector3& outer, const Vector3& inner, float side) {
        // The height goes on by the step between the two outermost columns, whatever the width of
        // the piece: 5.2 and then 5.4 lead to 5.6.
        return Vector3(outer.X + side * SmartCapSideSegmentsWidth, outer.Y + (outer.Y - inner.Y), outer.Z);
    };
    // Both pairs are worked out before either is inserted, since inserting at the front moves the
    // indices.
    const std::size_t last = points.size();
    const std::array right{beyond(points[last - 2], points[last - 4], 1),
                           beyond(points[last - 1], points[last - 3], 1)};
    const std::array left{beyond(points[0], points[2], -1), beyond(points[1], points[3], -1)};
    points.insert(points.end(), right.begin(), right.end());
    points.insert(points.begin(), left.begin(), left.end());
}

void Sky_TerrainEditor2D::AddTiles(SmartCapArea& area, Mesh& mesh) const {
    const std::vector<Vector3>& points = area.VertsPoints;
    const auto [left, right] = SmartCapSegmentsUv;
    // Resolution segments together show the middle of the picture once. From 0.125 to 0.875 at a
    // Resolution of 4, a segment takes 0.1875.
    const float tile = (right - left) / static_cast<float>(Resolution);
    const std::size_t quads = points.size() / 2 - 1;
    int place = 0;
    for (std::size_t i = 0; i < quads; ++i) {
        float from = 0;
        float to = left;
        if (i + 1 == quads) {
            from = right;
            to = 1;
        } else if (i > 0) {
            from = left + tile * static_cast<float>(place);
            to = left + tile * static_cast<float>(place + 1);
            place = (place + 1) % Resolution;
        }
        // Quads share no vertices, because the coordinates jump at a common column where the tiles
        // start over or a piece ends.
        const auto first = static_cast<std::uint32_t>(mesh.Vertices.size());
        mesh.Vertices.insert(mesh.Vertices.end(), points.begin() + static_cast<std::ptrdiff_t>(2 * i),
                             points.begin() + static_cast<std::ptrdiff_t>(2 * i + 4));
        mesh.Uv.insert(mesh.Uv.end(), {{from, 1}, {from, 0}, {to, 1}, {to, 0}});
        mesh.Triangles.insert(mesh.Triangles.end(), {first + 2, first + 1, first, first + 1, first + 2, first + 3});
    }
    // A nonzero place means that the picture broke off. With 5 segments at a Resolution of 4 it is
    // 1, and the column at vertices 12 and 13 is kept, the lower one first.
    if (place == 0) return;
    const std::size_t end = 2 * (quads - 1);  // where the last tile ends
    area.CorruptedTilesVertsPoints = {points[end + 1], points[end]};
}

void Sky_TerrainEditor2D::UpdateCollider3D() {
    if (!Generate3DCollider) {
        collider3D = {};
        return;
    }
    collider3D.Vertices.resize(vertices.size());
    for (std::size_t i = 0; i < vertices.size(); i += 2) {
        const Vector3 surface = vertices[i];
        // Both vertices lie on the surface and differ only in depth: a width of 5 puts them at
        // -2.5 and 2.5.
        collider3D.Vertices[i] = {surface.X, surface.Y, -Collider3DWidth * 0.5f};
        collider3D.Vertices[i + 1] = {surface.X, surface.Y, Collider3DWidth * 0.5f};
    }
    FillBand(collider3D, vertices.size(), false);
}

}  // namespace App
