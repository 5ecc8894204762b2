#pragma once

#include "personnel/contracts/contract_state.h"

// Terms of a contract, as they pass to the termination that follows it.
struct TUmpracaBuf {
    struct Item {
        int component = 0;
        double given = 0;
        Money computed;
    };
    std::vector<Item> items;
    std::vector<std::pair<TField *, Variant>> terms;
    double EtatLicznik = 0, EtatMianownik = 0;
};

// What a stored row changes: the periods of its neighbours, the pay of a later termination, the dates of the
// employment and the registration with the insurer.
class ContractConsequences : public virtual ContractState {
public:
    ContractConsequences();

    void umpracaSaveToBuffer();   // the current row
    void umpracaLoadFromBuffer(); // into the current row, which is posted

private:
    void UmPracaTAfterPost();
    void followApprovedRow(int ide, bool inserted);
    bool hasOtherPay(bool inserted) const;
    void linkChain();
    void reopenRowBefore(int planned);
    void passTermsToTermination(int ide);
    void moveRowsOf(const ContractRow &contract);
    void passPayToOvertakenTermination();
    void warnOfPayBelowMinimum() const;
    void warnOfLaterSickness(TDateTime from) const;
    void warnOfLaterAbsences(TDateTime end) const;
    void registerWithInsurer(const ContractRow &row, const QString &title, int reason);

    TUmpracaBuf umpracaBuf;
};
