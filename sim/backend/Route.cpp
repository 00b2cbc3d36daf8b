/*
 * Puts the reason for a refusal into a JSON body beside its status.
 */
#include "sim/backend/Route.h"

namespace Sim {

struct Refusal {
    std::string detail;
};
JSON_RECORD(Refusal, detail)

Engine::HttpResponse Refuse(int status, std::string_view detail) {
    return {.Status = status, .Body = Engine::ToJson(Refusal{std::string(detail)})};
}

}  // namespace Sim
