#pragma once

#include <QString>

#include <functional>

// Which title of insurance a position gets when its contract and the employee's registration with ZUS
// disagree.
struct TitleFacts {
    QString ofContract, registered; // the second on the day of payment; empty: none
    bool needsTitle = false;        // the list has a base of contributions or a benefit
    bool hasBase = false;           // ... a base among them
    bool civilList = false;         // it pays mandates or specific works
    bool paysAppointment = false;   // ... or members of statutory bodies
    // Asked only when it matters.
    std::function<bool()> everRegistered, storedAsDeregistered, employmentEnded;
    std::function<QString()> ofAppointment; // its stem; empty: the appointment is not insured
};

struct TitleChoice {
    enum class Question { none, takeRegistered, probablyDeregistered, deregistered };
    Question question = Question::none; // the choice holds only on yes
    QString code;
    bool isStem = false;  // its last two digits are still to be added
    bool changed = false; // it replaces the contract's
};

inline constexpr QStringView deregisteredStem =
    u"3000"; // of those who are paid after their insurance has ended

TitleChoice chooseInsuranceTitle(const TitleFacts &facts);

// The stem for a member of a statutory body; empty when he pays neither contribution.
QString appointmentStem(bool appointed, bool socialInsurance, bool healthInsurance);
