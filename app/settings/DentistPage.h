#pragma once

#include <string>

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

// The family's dentist: who it is, and how to get an appointment. Without a record of one it only
// reminds of the visit.
class DentistPage final : public Widget {
public:
    struct Dentist {
        std::string Name;
        std::string Address;
        std::string Phone;
        std::string Email;
    };

    explicit DentistPage(Dentist dentist = {}) : dentist(std::move(dentist)) {}

    void OnCreated() override;

private:
    void ButtonAction_Call();
    void ButtonAction_Email();

    const Dentist dentist;
};

}  // namespace App
