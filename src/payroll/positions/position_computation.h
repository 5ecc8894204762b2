#pragma once

#include "main/kept_for_company.h"
#include "payroll/interpreter/pay_debts.h"
#include "payroll/pay_list_components.h"
#include "payroll/positions/computation_state.h"

#include <functional>

enum pwzlOps { pwzlSilent, pwzlAloud }; // whether a failure is reported

// Computes positions. The values reach the database when the position is posted.
class PositionComputation : public virtual PayListComponents, public ComputationState {
public:
    // The current position; it neither edits nor posts the row.
    void lstCompile();
    // Edits, computes and posts it: all of it is stored, or nothing.
    void pzlstPrzelicz(pwzlOps mode);
    void recompute(); // the same, but a failure is the caller's
    // What was read of other positions, of contracts and of rates is read anew.
    void ClearBuffers();

    // Does once for all positions of a list what doesn't depend on the position. Calls may nest.
    void computingList(const std::function<void()> &work);

    // arrPP has computed values of the current position that nobody has stored. Only as long as the
    // interpreter holds what else it has found can they be.
    bool awaitsPost();
    bool holdsResultsOfCurrentPosition();
    // Whether the employee's other positions have changed since: both would pay the same leave, and take the
    // same relief.
    bool areResultsOutdated();
    void useUpResults() { computed->load = 0; }              // they can be stored once only
    void forgetResults() { computed->isToBeStored = false; } // stored, or given up

private:
    using Changes = std::vector<std::pair<int, TDateTime>>; // of positions, by their keys
    struct Computed {
        int position = 0, load = 0; // by the interpreter's count of what it has loaded
        bool isToBeStored = false;
        std::optional<Changes> others; // of the employee; none when the post follows in one transaction
    };
    Changes changesOfOthers();
    void storeNewPosition();
    bool isLoaded(int position);
    void compute();
    void lstInitiateCompiler(const AmountsByMonth &leavePaid);
    void registerColumns();
    void takeResults();

    KeptForCompany<Computed> computed;
    bool listIsPrepared = false, postsAtOnce = false;
};
