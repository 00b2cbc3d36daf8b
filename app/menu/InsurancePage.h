#pragma once

#include "app/account/AdultRecords.h"
#include "engine/core/Event.h"
#include "engine/scene/Reply.h"
#include "engine/ui/Widget.h"
#include "engine/ui/Wording.h"

namespace Engine {
class InputField;
class Label;
class PageStack;
}  // namespace Engine

namespace App {

class DateField;

// Offers the dental insurance that brushing pays into, where there is one. The account knows most of
// what it asks for. Sent or skipped, it leads on.
class InsurancePage final : public Widget {
public:
    Event<> Closed;

    void OnCreated() override;

private:
    void Send();
    // What is still to be filled in or put right, or nothing.
    Wording FindFault() const;
    void CheckAgain();
    void Skip();
    void CustomerAnswered(const Reply<CreateCustomerResponse>& reply);

    InputField* firstName = nullptr;
    InputField* lastName = nullptr;
    InputField* email = nullptr;
    DateField* birthday = nullptr;
    Label* message = nullptr;
};

// Asks at each start whether the adult is insured, and remembers the policy or offers one: nothing else leads there.
// It lives on the stack over whose start page the offer opens, once nothing else is to be answered and nobody brushes.
class InsuranceCheck final : public Component {
public:
    explicit InsuranceCheck(PageStack& pages) : pages(pages) {}

    void OnStart() override;

private:
    void StatusAnswered(const Reply<UserEligibility>& reply);
    void PolicyAnswered(const Reply<CreateCustomerResponse>& reply);
    Task<> OfferInsurance();

    PageStack& pages;
    int attemptsRemaining = 3;  // after failures
};

}  // namespace App
