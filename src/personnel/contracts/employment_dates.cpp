/*
 * Gathers the spans of three groups of contracts and writes them to the current row of ZatrT.
 * contractDatesChanged sets the flag and calls UpdateZatrTDates, which widens a span table by
 * table with CheckUmDates and stores each group with SetZatrTDates. While spans are merged an open
 * end is noEndYet; it becomes 0, an empty date, before it is written.
 */
#include "personnel/contracts/employment_dates.h"

#include "benefits/benefits_module.h"
#include "foundation/messages.h"
#include "personnel/contracts/deleted_employee.h"
#include "platform/system/finally.h"
#include "tables/description/field_rules.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

std::vector<Mandate> storedAgreements(const RADOTable &table, int employment) {
    // Only UMZLEC has its X_IUmowy read; for other tables a constant 0 takes its place, so that
    // all results have the same columns.
    const bool hasAnnexes = table.TableName.compare(u"UMZLEC", Qt::CaseInsensitive) == 0;
    const auto rows = selectRows(
        u"SELECT [X_I], %1 AS Amended, [Data_rozpoczecia_pracy], [Data_zakonczenia_pracy] "
        u"FROM %2 WITH (NOLOCK) WHERE [X_IHistoria]=:Employment "
        u"ORDER BY [Data_rozpoczecia_pracy], [X_I]"_s.arg(hasAnnexes ? u"[X_IUmowy]" : u"0", table.TableName),
        {{u"Employment"_s, employment}});
    std::vector<Mandate> agreements;
    for (const TDataSet &row : rows)
        agreements.push_back(
            {row[u"X_I"].AsInteger(),
             row.FieldByName(u"Amended").AsInteger(),
             {row[u"Data_rozpoczecia_pracy"].AsDateTime(), row[u"Data_zakonczenia_pracy"].AsDateTime()}});
    return agreements;
}

// Windows that show these tables are not to follow while the work runs.
void withoutWindowsOf(std::span<RADOTable *const> tables, const std::function<void()> &work) {
    // Each level of the recursion silences the window of one table, and the empty span at the
    // bottom runs the work. On the way back the windows are enabled in reverse order, and only
    // those that were shown.
    if (tables.empty())
        return work();
    RADOTable &table = *tables.front();
    const bool shown = table._LFormHandle != 0;
    if (shown)
        table.DisableLForm();
    const Finally window([&] {
        if (shown)
            table.EnableLForm();
    });
    withoutWindowsOf(tables.subspan(1), work);
}

} // namespace

void EmploymentDates::CheckUmDates(chdOps mode, const RADOTable &Table, int &TypUmowy, int &IStanowiska,
                                   TDateTime &DoDaty, TDateTime &OdDaty) const {
    ContractSpan own;
    // These contracts leave TypUmowy and IStanowiska untouched, so the values found for the
    // employment contracts outlast the later calls.
    if (mode == chdUmOthers) {
        own = spanOfMandates(storedAgreements(Table, ZatrT[u"X_I"].AsInteger()));
    } else {
        // The chain comes from the server by the current employment; Table is not read in this
        // mode.
        const ContractChain chain = storedChain();
        const ContractRow last = chain.empty() ? ContractRow() : chain.back();
        // An open end must outlast every date when spans are joined: 1 January to 30 June, widened
        // by 1 March with no end, gives 1 January to noEndYet.
        if (!chain.empty())
            own = {chain.front().work.from, last.work.to != 0 ? last.work.to : noEndYet};
        TypUmowy = last.rowKind;
        IStanowiska = last.position;
    }
    const ContractSpan whole = outermostDays(std::array{ContractSpan{OdDaty, DoDaty}, own});
    OdDaty = whole.from;
    DoDaty = whole.to;
}

void EmploymentDates::requireUnlockedEmployment() const {
    ZatrT->CheckLock(0, false);
    PracownikT->CheckLock(0, false);
    refuseForDeletedEmployee();
}

void EmploymentDates::contractDatesChanged() {
    // Must be set first, since UpdateZatrTDates returns at once without it. If UmPracaT is closed
    // the flag stays set, and a later call can still do the work.
    umChangedDates = true;
    UpdateZatrTDates(uzdDontForce);
}

void EmploymentDates::UpdateZatrTDates(uzdOps uzdMode) {
    if (!umChangedDates || !UmPracaT->Active())
        return;
    int rowKind = 0, position = 0;
    // Each group starts from an empty span that its tables widen in turn, while rowKind and
    // position are shared by all groups.
    const auto gather = [&](chdOps mode, std::initializer_list<const RADOTable *> tables) {
        ContractSpan span;
        for (const RADOTable *table : tables)
            CheckUmDates(mode, *table, rowKind, position, span.to, span.from);
        return ContractSpan{span.from, span.to == noEndYet ? 0 : span.to};
    };
    const ContractSpan employed = gather(chdUmPraca, {UmPracaT}),
                       civil = gather(chdUmOthers, {UmZlecT, UmDzieloT, UmOrgT, ZDM->PraktAbsT}),
                       cooperating = gather(chdUmOthers, {ZDM->UmowaWspolpracyT});

    // Taken before the writes, because the post of the employment may change the employee's row.
    const int positionBefore = PracownikT[u"X_IStanowisko"].AsInteger();
    // Its name is only looked up, and a quiet change reads nothing again.
    const Finally shownName([&] {
        const int position = PracownikT[u"X_IStanowisko"].AsInteger(); // none is 0 or -1
        // A move between 0 and -1 is no change of position, while one from 0 to 5 is. This block
        // is declared before the guards below and so runs after they have been released; an
        // employee being edited is not read again.
        if (position != positionBefore && std::max(position, positionBefore) > 0 && !PracownikT->Editing())
            PracownikT->RequeryRow(PracownikT[u"X_I"].AsInteger());
    });
    // Both rows stay current to the end, also when their new values no longer pass a host's filter.
    const QScopedValueRollback sameEmployee(PracownikT->DisableAfterPostRequery, true);
    const TableWalk sameEmployment(*ZatrT);
    withoutWindowsOf(std::array<RADOTable *, 5>{PracownikT, UmPracaT, UmZlecT, UmDzieloT, UmOrgT}, [&] {
        ZatrT->_Refresh(false, false); // a row that is behind might only seem to be right
        SetZatrTDates(u"Od", u"Do", uzdMode, rowKind, position, employed.to, employed.from);
        SetZatrTDates(u"ZOd", u"ZDo", uzdMode, rowKind, position, civil.to, civil.from);
        SetZatrTDates(u"BOd", u"BDo", uzdMode, rowKind, position, cooperating.to, cooperating.from);
    });
    // An employment without an end has 0 here, and no entry can lie after it.
    if (employed.to != 0 && !ImportingContracts)
        warnOfEntriesAfter(employed.to);
    // Cleared last, so that after an exception on the way the next call tries again.
    umChangedDates = false;
}

void EmploymentDates::SetZatrTDates(QStringView FieldOd, QStringView FieldDo, uzdOps uzdMode, int TypUmowy,
                                    int IStanowiska, TDateTime DoDaty, TDateTime OdDaty) {
    TField *from = ZatrT->FindField(FieldOd), *to = ZatrT->FindField(FieldDo);
    // With no employment, or without either of the fields, nothing is written and no error is
    // raised.
    if (ZatrT->IsEmpty() || !from || !to)
        return;
    const TableWalk sameEmployment(*ZatrT);
    const QScopedValueRollback noQuestion(ZatrT->_BeforePostConfirmation, false);
    const Finally editEvents([this, off = ZatrT->DisableEditEvents()] { ZatrT->SetDisableEditEvents(off); });
    ZatrT->SetDisableEditEvents(true);
    // Declared after the guards, so it runs before they are released: the post takes place with
    // the edit events still off and without a question. An edit that was already open is posted
    // too.
    const Finally post([this] {
        if (ZatrT->Editing())
            ZatrT->Post();
    });
    const auto write = [&](TField &field, const Variant &value) {
        // An empty number field counts as equal to 0, so a missing position is not overwritten by
        // 0 unless uzdDoForce is given. Null over null is skipped in both modes.
        const bool differs = value.isNull() ? !field.IsNull() : field.AsFloat() != value.toDouble();
        if (!differs && (uzdMode == uzdDontForce || value.isNull()))
            return;
        // Edit is reached only for a value to be written, so a row that is already right is
        // neither edited nor posted.
        ZatrT->Edit();
        field.SetValue(value);
    };
    write(*from, dateOrNull(OdDaty));
    write(*to, dateOrNull(DoDaty)); // after the start, whose handler fills an empty end
    // The position goes with the span of the employment contracts alone, recognised by its start
    // field. The kind below is written for each span, but with uzdDontForce the later calls find
    // it unchanged.
    if (from == &ZatrT[u"Od"])
        write(ZatrT[u"X_IStanowisko"], IStanowiska);
    write(ZatrT[u"Typ_umowy"], TypUmowy);
}

void EmploymentDates::warnOfEntriesAfter(TDateTime end) const {
    const auto warn = [&](QStringView lastDay, QStringView what) {
        // lastDay brings both the column and its table, because the hint and the condition are
        // appended directly to it.
        const auto last =
            findValue(u"SELECT %1 WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment"_s.arg(lastDay),
                      {{u"Employment"_s, ZatrT[u"X_I"].AsInteger()}});
        // An entry that ends on the last day of employment is accepted: with an end on 30 June,
        // leave until 30 June passes and leave until 1 July is reported.
        if (last && last->toDateTime() > end)
            WarningMsg(u"%1: %2 jest poza okresem zatrudnienia"_s.arg(PracownikT[u"Nazwisko_Imie"].AsString(),
                                                                      what));
    };
    warn(u"MAX([OKRES_DO]) AS ADO FROM KART_ZAS", u"zwolnienie lekarskie");
    warn(u"MAX([DO]) AS ADO FROM KART_URL", u"urlop");
}
