#pragma once

#include "benefits/benefit_components.h"
#include "benefits/deductions/deduction_instalments.h"
#include "foundation/sql_helpers.h"

// The register of loans and deductions (PotrcnT) with their instalments (PozPotrcnT). Its rules write
// instalments by statements, so a host's filter on them stays. Until a deduction is posted, a cancel puts its
// open instalments back.
class Deductions : public virtual BenefitsComponents {
public:
    Deductions();

    bool FromPotrcnCalled = false;  // a window with both tables edits them: only its own instalments change
    bool PozPotrcnFromGrid = false; // ... and a grid of instalments, which may change them all

private:
    void bindTable();
    void bindFields();
    void bindInstalments();

    void PotrcnTNewRecord();
    void PotrcnTBeforeEdit();
    void PotrcnTBeforePost();
    void PotrcnTAfterCancel();
    void PotrcnTBeforeDelete();
    void PotrcnTKWOTAChange();
    void PotrcnTX_IKomornikChange();
    void LiczSaldo();
    void orderByPayment();

    InstalmentPlan currentPlan() const;
    std::vector<DeductionInstalment> storedInstalments() const;
    void checkPlan() const;
    void makePlan();

    void PozPotrcnTBeforeInsert();
    void PozPotrcnTBeforeEdit();
    void PozPotrcnTAfterPost();
    void PozPotrcnTBeforeDelete();

    // The plan after the amount of the edited instalment; none when that belongs to no plan.
    struct FittedPlan {
        std::vector<DeductionInstalment> instalments;
        bool fits = true; // else it leaves too little for the others
    };
    std::optional<FittedPlan> fittedToEdited() const;

    struct OpenInstalments {
        int deduction = 0;
        bool ofNewDeduction = false;
        std::vector<SqlParameters> rows; // without their keys
        friend bool operator==(const OpenInstalments &, const OpenInstalments &) = default;
    };
    OpenInstalments openInstalmentsOf(int deduction) const;
    std::optional<OpenInstalments> beforeChange; // of the deduction that is being changed

    std::vector<Variant> termsBeforeEdit;
    Money OldKwota;                 // of the instalment that is being edited
    bool paidOneWasEntered = false; // perhaps not in the order of the days of payment
};
