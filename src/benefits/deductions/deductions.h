#pragma once

#include "benefits/benefit_components.h"
#include "benefits/deductions/deduction_instalments.h"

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

    // All instalments of a deduction, past what a host's filter shows.
    std::vector<DeductionInstalment> storedInstalments(int deduction) const;
    std::vector<DeductionInstalment> currentInstalments() const;
    void storeInstalments(int deduction, const std::vector<DeductionInstalment> &before,
                          const std::vector<DeductionInstalment> &now);

    InstalmentPlan currentPlan() const;
    void checkPlan() const;
    void makePlan();

    void PozPotrcnTBeforeInsert();
    void PozPotrcnTBeforeEdit();
    void PozPotrcnTAfterPost();
    void PozPotrcnTBeforeDelete();
    void PozPotrcnTKWOTAValidate();
    // With the amount of the edited instalment; none when that belongs to no plan.
    struct ChangedPlan {
        InstalmentPlan terms;
        std::vector<DeductionInstalment> instalments;
        int place = 0; // of the edited one

        bool isLastChanged() const { return place + 1 == terms.count; }
        bool fitOthers(bool shareEqually) {
            return fitOtherInstalments(instalments, terms, size_t(place), shareEqually);
        }
    };
    std::optional<ChangedPlan> planWithEdited() const;
    std::vector<DeductionInstalment>
    sharingTheRest(const std::vector<DeductionInstalment> &instalments) const;

    struct BeforeChange {
        int deduction = 0;
        bool isNew = false;
        InstalmentPlan plan = {};
        std::vector<DeductionInstalment> instalments = {};
    };
    void takeBackInstalments(const BeforeChange &before);
    std::optional<BeforeChange> beforeChange; // of the latest edit of a deduction

    std::vector<Variant> termsBeforeEdit;
    Money OldKwota; // of the instalment that is being edited
    bool othersShareEqually = true;
    bool paidOneWasEntered = false; // perhaps not in the order of the days of payment
};
