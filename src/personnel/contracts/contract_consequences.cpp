#include "personnel/contracts/contract_consequences.h"

#include "foundation/messages.h"
#include "hr/registers/approval_stamp.h"
#include "payroll/pay_component_module.h"
#include "personnel/contracts/pay_item_fields.h"
#include "personnel/insurance/deregistrations.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"
#include "platform/system/format_date.h"
#include "tables/description/field_rules.h"
#include "tables/rado_buffer.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"

using namespace Qt::StringLiterals;

namespace {

std::vector<TUmpracaBuf::Item> payItemsOf(const TDataSet &contract, int count) {
    std::vector<TUmpracaBuf::Item> items;
    for (int number = 1; number <= count; ++number) {
        const PayItem item = payItem(contract, number);
        items.push_back({item.component.AsInteger(), item.given.AsFloat(), item.computed.AsCurrency()});
    }
    return items;
}

void writePayItems(const TDataSet &contract, const std::vector<TUmpracaBuf::Item> &items) {
    for (int number = 0; const TUmpracaBuf::Item &values : items) {
        const PayItem item = payItem(contract, ++number);
        item.component.SetAsInteger(values.component);
        item.given.SetAsFloat(values.given);
        item.computed.SetAsCurrency(values.computed);
    }
}

// Whose terms apply on that day; 0 for none.
int rowInForce(const ContractChain &chain, TDateTime day) {
    ContractRow last;
    for (const ContractRow &row : chain)
        if (row.rowKind != tuZakonczenie && row.period.from >= last.period.from && row.period.from <= day)
            last = row;
    return last.ide;
}

// New terms that are entered as a contract is, by its day of conclusion alone, begin today.
void warnOfOtherFirstDay(const ContractRow &change, const ContractChain &chain) {
    const auto contract = std::ranges::find(chain, change.contract, &ContractRow::ide);
    if (contract != chain.end() && change.concluded != contract->concluded &&
        change.concluded != change.opened)
        WarningMsg(
            u"Nowe warunki obowiązują od %1 (data zmiany warunków), a nie od %2 (data zawarcia umowy)"_s.arg(
                dateToStr(change.opened), dateToStr(change.concluded)));
}

} // namespace

ContractConsequences::ContractConsequences() {
    // With its employment and the other contracts, and with what others have stored by them.
    UmPracaT->AfterPost = handler(this, &ContractConsequences::UmPracaTAfterPost);
}

void ContractConsequences::UmPracaTAfterPost() {
    const Finally done([this] { endContractChange(); });
    if (NewUmStatus == statusRejected)
        return;
    // Not the current row: the posted one may be out of sight by now, behind a filter or by its status.
    const bool inserted = UmPracaT->InsertState;
    const int ide = inserted ? selectValue(u"SELECT MAX([X_I]) FROM UMPRACA WITH (NOLOCK) "
                                           u"WHERE [X_IAktZatrudnienie]=:Employment"_s,
                                           {{u"Employment"_s, ZatrT[u"X_I"].AsInteger()}})
                                   .toInt()
                             : editedRow.ide;
    NewUmStatus == statusApproved ? followApprovedRow(ide, inserted) : reopenRowBefore(ide);
}

// Until it is approved, a planned row cuts nothing short.
void ContractConsequences::reopenRowBefore(int planned) {
    const ContractChain chain = storedChain(Rows::approvedAndPlanned);
    const ContractRow *before = neighbourIn(chain, planned, -1), *next = neighbourIn(chain, planned, 1);
    if (!before)
        return;
    const TDateTime end = next ? next->period.from - 1 : before->work.to;
    if (before->period.to != end)
        changeContract(before->ide, [&] { UmPracaT[u"OkresDo"].SetValue(dateOrNull(end)); });
}

void ContractConsequences::followApprovedRow(int ide, bool inserted) {
    // The new dates may take the employment out of a host's filter, and the last steps still need it.
    const TableWalk sameEmployment(*ZatrT), allContracts(*UmPracaT);
    if (!UmPracaT->Locate(u"X_I"_s, ide, {}, true))
        return;
    const ContractRow row = contractRowOf(*UmPracaT);
    const QString title = UmPracaT[u"Kod_tytulu_ubezpieczenia"].AsString();
    const int reason = UmPracaT[u"KodWyrejestr"].AsInteger();
    const bool payChanged = row.rowKind != tuZakonczenie && hasOtherPay(inserted);

    moveRowsOf(row); // first, as their order decides the periods
    linkChain();
    passTermsToTermination(ide);
    passPayToOvertakenTermination();
    if (!ImportingContracts) {
        if (row.rowKind < tuZakonczenie)
            warnOfPayBelowMinimum();
        if (row.rowKind == tuZmiana && inserted)
            warnOfOtherFirstDay(row, storedChain());
        if (payChanged)
            warnOfLaterSickness(row.period.from);
        if (row.rowKind == tuZakonczenie && row.work.to > 0)
            warnOfLaterAbsences(row.work.to);
    }
    passDatesOn();
    registerWithInsurer(row, title, reason);
}

// A new row is held against the one from which it was copied, an edited one against itself as it was.
bool ContractConsequences::hasOtherPay(bool inserted) const {
    const auto differs = [&](const TField &field, double beforeEdit) {
        return field.AsFloat() != (inserted ? UmPracaT->Buffer->valueOf(field).toDouble() : beforeEdit);
    };
    for (int number = 1; number <= mostPayItems; ++number) {
        const bool wasInUse = size_t(number) <= umpracaBuf.items.size();
        if (!inserted && !wasInUse && number > payItemCount(*UmPracaT))
            break; // what items out of use still hold is no pay
        if (differs(payItem(*UmPracaT, number).computed,
                    wasInUse ? umpracaBuf.items[size_t(number - 1)].computed.toDouble() : 0))
            return true;
    }
    return differs(UmPracaT[u"Etat_licznik"], umpracaBuf.EtatLicznik) ||
           differs(UmPracaT[u"Etat_mianownik"], umpracaBuf.EtatMianownik);
}

// --- The other rows

void ContractConsequences::linkChain() {
    const ContractChain stored = storedChain();
    renewSlotBy(stored);
    ContractChain linked = stored;
    linkPeriods(linked);
    storePeriods(stored, linked);
}

// The days of the notice are paid by the termination's own copy of the terms: those of its last day. Others
// that were to begin later never do.
void ContractConsequences::passTermsToTermination(int ide) {
    const ContractChain chain = storedChain(Rows::shown);
    const auto termination = std::ranges::find(chain, int(tuZakonczenie), &ContractRow::rowKind);
    if (termination == chain.end())
        return;
    const int terms = rowInForce(chain, termination->work.to);
    const TDateTime formerEnd = editedRow.ide == ide ? editedRow.work.to : noEndYet; // a new one has the last
    const bool hasOthers = ide == termination->ide && terms != rowInForce(chain, formerEnd);
    const TableWalk walk(*UmPracaT);
    if ((ide != terms && !hasOthers) || !UmPracaT->Locate(u"X_I"_s, terms))
        return;
    umpracaSaveToBuffer();
    if (UmPracaT->Locate(u"X_I"_s, termination->ide))
        umpracaLoadFromBuffer();
}

void ContractConsequences::umpracaSaveToBuffer() {
    const TDataSet &row = *UmPracaT;
    umpracaBuf = {.items = payItemsOf(row, payItemCount(row)),
                  .EtatLicznik = row[u"Etat_licznik"].AsFloat(),
                  .EtatMianownik = row[u"Etat_mianownik"].AsFloat()};
    // Occupation and position by their keys: their names are only looked up.
    for (TField *term :
         {&row[u"X_IZawod"], &row[u"X_IStanowiska"], &row[u"Miejsce_wykonywania_pracy"], &row[u"Etat_okres"],
          &row[u"X_IAngaz"], &row[u"Praca_w_szczeg_warunkach"], &row[u"Kod_pracy_w_szczeg_war"]})
        umpracaBuf.terms.emplace_back(term, term->Value());
}

void ContractConsequences::umpracaLoadFromBuffer() {
    changeContract(UmPracaT[u"X_I"].AsInteger(), [this] {
        for (const auto &[term, value] : umpracaBuf.terms)
            term->SetValue(value);
        UmPracaT[u"Etat_licznik"].SetAsFloat(umpracaBuf.EtatLicznik);
        UmPracaT[u"Etat_mianownik"].SetAsFloat(umpracaBuf.EtatMianownik);
        UmPracaT[u"X_SkladnikCount"].SetAsInteger(int(umpracaBuf.items.size()));
        writePayItems(*UmPracaT, umpracaBuf.items);
    });
}

// Its changes and its termination carry the days of the contract, and are ordered by the first.
void ContractConsequences::moveRowsOf(const ContractRow &contract) {
    const TDateTime former = umpracaDataZawarciaPierwszejUmowy;
    if (former == 0 || (former == contract.concluded && editedRow.work.from == contract.work.from))
        return;
    const auto belongsToIt = [&](const ContractRow &row) {
        return row.rowKind != tuUmowa &&
               (row.contract != 0 ? row.contract == contract.ide : row.concluded == former);
    };
    for (const ContractRow &row : storedChain(Rows::shown))
        if (belongsToIt(row))
            changeContract(row.ide, [&] {
                UmPracaT[u"Data_zawarcia_umowy"].SetAsDateTime(contract.concluded);
                for (TField *start : {&UmPracaT[u"Data_rozpoczecia_pracy"], &UmPracaT[u"Dzien_rozp_pracy"]})
                    start->SetAsDateTime(contract.work.from);
            });
}

// Terms under notice that would apply only after the termination never do: it keeps those of before.
void ContractConsequences::passPayToOvertakenTermination() {
    ContractChain rows = storedChain(Rows::shown);
    std::ranges::sort(rows, {}, [](const ContractRow &row) { return std::pair(row.period.from, row.ide); });
    const auto fromEnd = rows.rbegin();
    if (rows.size() < 3 || fromEnd[0].rowKind != tuWypowiedzenie || fromEnd[1].rowKind != tuZakonczenie)
        return;
    const TableWalk walk(*UmPracaT);
    if (!UmPracaT->Locate(u"X_I"_s, fromEnd[2].ide))
        return;
    const std::vector<TUmpracaBuf::Item> items = payItemsOf(*UmPracaT, mostPayItems);
    std::vector<std::pair<TField *, Variant>> terms;
    for (TField *term : {&UmPracaT[u"Etat_licznik"], &UmPracaT[u"Etat_mianownik"], &UmPracaT[u"X_IAngaz"],
                         &UmPracaT[u"X_SkladnikCount"]})
        terms.emplace_back(term, term->Value());
    changeContract(fromEnd[1].ide, [&] {
        for (const auto &[term, value] : terms)
            term->SetValue(value);
        writePayItems(*UmPracaT, items);
    });
}

// --- Warnings

void ContractConsequences::warnOfPayBelowMinimum() const {
    const double denominator = UmPracaT[u"Etat_mianownik"].AsFloat();
    const double share = denominator != 0 ? UmPracaT[u"Etat_licznik"].AsFloat() / denominator : 0;
    const DateParts from = decodeDate(UmPracaT[u"OkresOd"].AsDateTime());
    for (const TUmpracaBuf::Item &item : payItemsOf(*UmPracaT, payItemCount(*UmPracaT))) {
        const auto component = MmDM->component(item.component);
        if (!component || component->Kod_NK != 1 ||
            (component->Kod_RSK != ComponentKind::basicPay &&
             component->Kod_RSK != ComponentKind::basicPayLessLeave))
            continue;
        const double minimum =
            MmDM->PobierzWartParametruOd(u"min_kraj", from.year, from.month, true).toDouble();
        if (Money::fromDouble(item.given) < Money::fromDouble(share > 0 ? minimum * share : minimum))
            WarningMsg(u"Składnik \"%1\" jest mniejszy od najniżzej krajowej"_s.arg(component->Nazwa));
    }
}

void ContractConsequences::warnOfLaterSickness(TDateTime from) const {
    if (findValue(
            u"SELECT TOP 1 [X_I] FROM KART_ZAS WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment AND [OKRES_OD]>:Day"_s,
            {{u"Employment"_s, ZatrT[u"X_I"].AsInteger()}, {u"Day"_s, Variant::dateTime(from)}}))
        WarningMsg(u"W karcie zasiłkowej istnieją wpisy poźniejsze niż zmieniona umowa o pracę"_s);
}

void ContractConsequences::warnOfLaterAbsences(TDateTime end) const {
    const auto written = [](const TField &date) { return formatDateTime(u"dd-mm-yyyy", date.AsDateTime()); };
    const TableWalk walk(*OkresZatrT);
    OkresZatrT->_Requery(false, false, true);
    QString lines;
    for (OkresZatrT->First(); !OkresZatrT->Eof(); OkresZatrT->Next())
        if (OkresZatrT[u"Do"].AsDateTime() > end)
            lines += u"%1 od %2 do %3\r\n"_s.arg(OkresZatrT[u"Rodzaj_nieobecnosci"].DisplayText(),
                                                 written(OkresZatrT[u"Od"]), written(OkresZatrT[u"Do"]));
    if (!lines.isEmpty())
        WarningMsg(u"W nieobecnościach istnieją wpisy poźniejsze niż zakończona umowa o pracę.\r\n"_s +
                   lines);
}

void ContractConsequences::registerWithInsurer(const ContractRow &row, const QString &title, int reason) {
    if (!registersAutomatically() || (row.rowKind != tuUmowa && row.rowKind != tuZakonczenie))
        return;
    if (row.rowKind == tuUmowa)
        PDM->ZUSTDoRegister(title, row.work.from, row.ide, false, false);
    else if (row.work.to != 0 && PDM->ZUSTDoUnregister(title, row.work.to + 1, row.ide, reason))
        registerNextEmployment(row.work.to);
    deregisterWhereOthersEnd();
}
