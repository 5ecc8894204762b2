#include "payroll/positions/list_recalculation.h"

#include "foundation/lib_text.h"
#include "foundation/messages.h"
#include "foundation/reported_reason.h"
#include "foundation/window_message_numbers.h"
#include "hr/trips_module.h"
#include "main/r_data.h"
#include "payroll/kept_rows.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/chosen_employee.h"
#include "payroll/positions/outdated_positions.h"
#include "platform/system/finally.h"
#include "platform/system/window_messages.h"
#include "tables/table_walk.h"
#include "tables/transaction.h"

#include <QElapsedTimer>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

constexpr int simpleStripe = 1, stripeOfDeleting = 6;
constexpr int longestGroup = 200; // milliseconds for which nobody else can write

struct Progress {
    size_t next = 0; // by place in the list of positions
    bool stopped = false, atWork = false;
};

struct Work {
    std::function<void()> beforeGroup;                   // between two groups others may change the list
    std::function<bool(size_t)> onPosition;              // false to stop
    std::function<bool(int, const Exception &)> mayGoOn; // after the failure of that position
};

// In one transaction as many as fit into the time of a group.
void workOnGroup(std::span<const int> positions, Progress &progress, const Work &work) {
    const auto group = [&, begin = progress] {
        progress = begin;
        const OneLook one; // what others change in so short a time might as well have come after it
        if (work.beforeGroup)
            work.beforeGroup();
        QElapsedTimer time;
        time.start();
        while (progress.next < positions.size() && !progress.stopped && !time.hasExpired(longestGroup)) {
            progress.atWork = true;
            progress.stopped = !work.onPosition(progress.next);
            progress.atWork = false;
            progress.next += !progress.stopped;
        }
    };
    JDM->askBankOutside([&] { allOrNothing(group); });
}

// The work is stored in groups, as a commit costs more than a position. One that fails takes its group along,
// so that begins again and ends before it.
void workOnAll(std::span<const int> positions, const Work &work) {
    for (Progress progress; progress.next < positions.size() && !progress.stopped;) {
        const Progress begin = progress;
        try {
            workOnGroup(positions, progress, work);
        } catch (const Exception &failure) {
            if (!progress.atWork) // no position is to blame: the group could not begin, or not be stored
                throw;
            const size_t failed = progress.next;
            for (progress = begin; progress.next < failed && !progress.stopped;)
                workOnGroup(positions.first(failed), progress, work);
            progress.stopped |= !work.mayGoOn(positions[failed], failure);
            progress.next = failed + 1;
        }
    }
}

// As they are shown, from the current one or from the first.
std::vector<int> keysOf(RADOTable &positions, bool fromCursor) {
    std::vector<int> keys;
    const QByteArray current = positions.GetBookmark();
    if (!fromCursor)
        positions.First();
    for (; !positions.Eof(); positions.Next())
        keys.push_back(positions[u"X_I"].AsInteger());
    positions.returnTo(current);
    return keys;
}

QString nameOf(const RADOTable &positions) { return positions[u"Nazwisko_Imie"].AsString(); }

} // namespace

void ListRecalculation::pzlstPrzeliczWszystkichZListy(pwzlOps mode, bool FromCursor, bool ShowProgres,
                                                      bool ShowInfo) {
    if (!LDM->CheckListAndDefList())
        return;
    const auto byName = [this] {
        PozListT->SetSort(u"Nazwisko,Imie"_s);
        const Finally asBefore([this] { PozListT->RestoreSort(); });
        return keysOf(*PozListT, false);
    };
    const std::vector<int> positions = FromCursor ? keysOf(*PozListT, true) : byName();
    const int count = int(positions.size());
    if (ShowProgres)
        PozListT->BeginStripe(simpleStripe, count, true, prgBreakEnable, u"Przeliczanie pracowników"_s,
                              u"Przeliczanie"_s);
    const Finally stripe([&] {
        if (ShowProgres)
            PozListT->EndStripe();
    });
    const Finally shown([this] {
        PozListT->Requery();
        LDM->forgetColumnValues();
    });
    const TableWalk allPositions(*PozListT);
    const QScopedValueRollback noRefresh(RADOTable::NoRefreshAfterPost, true);
    const QScopedValueRollback all(LDM->CompileAll, true);
    const auto recompute = [&](size_t place) {
        if (!PozListT->Locate(u"X_I"_s, positions[place]))
            return true; // somebody has deleted it
        if (ShowProgres && PozListT->GoStripe(u"Aktualnie przelicza pracownika: "_s + nameOf(*PozListT)))
            return false;
        if (ShowInfo && sendWindowMessage(PrzeliczHandle, recalculationMessage, qint64(place) + 1, count) > 0)
            return false;
        LDM->recompute();
        return true;
    };
    const auto mayGoOn = [&](int position, const Exception &failure) {
        const QString reason = reasonLeftByRule(failure.message());
        PozListT->Locate(u"X_I"_s, position);
        return mode == pwzlSilent ||
               Confirm(
                   u"Kompilator: Nie mogę przeliczyć pracownika %1:\r\n%2\r\n\r\nKontynuować przeliczanie?"_s
                       .arg(Lib::PLUpperCase(nameOf(*PozListT)), reason)) == answerYes;
    };
    const auto checkList = [] { LDM->checkList(); };
    LDM->computingList([&] {
        const auto outdated = outdatedBy([&] { workOnAll(positions, {checkList, recompute, mayGoOn}); });
        bringUpToDate(outdated, [&](const std::vector<int> &others) {
            const auto recomputeOther = [&](size_t place) {
                if (PozListT->Locate(u"X_I"_s, others[place]))
                    recomputeWithSamePay();
                return true;
            };
            workOnAll(others, {checkList, recomputeOther, [](int, const Exception &) { return true; }});
        });
    });
}

void ListRecalculation::SrvPrzeliczWszystkichZListy(int IdListy) {
    RDM->AllSetRFilter();
    const Finally rights([] { RDM->AllRestoreFilter(); });
    ListaT->Reopen();
    if (!ListaT->Locate(u"X_I"_s, IdListy))
        return;
    LDM->pzlstCreatePozListPolaT();
    pzlstPrzeliczWszystkichZListy(pwzlAloud, false, true, false);
}

void ListRecalculation::pzlstUsunWszystkichZListy() {
    const ChosenEmployee goesOn;
    const std::vector<int> positions = keysOf(*PozListT, false);
    PozListT->BeginStripe(stripeOfDeleting, int(positions.size()), true, prgBreakEnable,
                          u"Usuwanie pracowników z listy"_s, u"Usuwanie"_s);
    const Finally stripe([this] { PozListT->EndStripe(); });
    const QScopedValueRollback noQuestion(PozListT->_BeforeDeleteConfirmation, false);
    const auto remove = [&](size_t place) {
        if (PozListT->GoStripe({}))
            return false;
        if (PozListT->Locate(u"X_I"_s, positions[place]))
            PozListT->Delete();
        return true;
    };
    std::exception_ptr refusal;
    const auto keepRefusal = [&](int, const Exception &) {
        refusal = std::current_exception();
        return false;
    };
    outdatedBy([&] { workOnAll(positions, {.onPosition = remove, .mayGoOn = keepRefusal}); }); // all will go
    if (refusal)
        std::rethrow_exception(refusal);
}
