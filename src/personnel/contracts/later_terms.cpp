#include "personnel/contracts/later_terms.h"

#include "foundation/messages.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "personnel/contracts/approved_contracts.h"
#include "personnel/contracts/contract_kinds.h"
#include "personnel/contracts/pay_item_fields.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_date.h"
#include "tables/description/field_rules.h"
#include "tables/quiet_change.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// Columns that only together say something.
struct Term {
    QStringView name;
    std::vector<QStringView> columns;
};
const std::vector<Term> plainTerms = {
    {u"stanowisko", {u"X_IStanowiska"}},
    {u"zawód", {u"X_IZawod"}},
    {u"etat", {u"Etat_licznik", u"Etat_mianownik"}},
    {u"okres etatu", {u"Etat_okres"}},
    {u"miejsce wykonywania pracy", {u"Miejsce_wykonywania_pracy"}},
};

using Values = std::vector<Variant>;

struct Terms {
    int row = 0, kind = 0, agreement = 0;
    TDateTime from = 0;
    std::vector<Values> plain;   // as plainTerms
    std::vector<int> components; // of the pay items
    std::vector<Variant> pay;    // what is given for each
};
using TermsOfChain = std::vector<Terms>;

TermsOfChain termsBefore;

TermsOfChain readTerms() {
    const auto rows =
        selectRows(u"SELECT * FROM UMPRACA WITH (NOLOCK) WHERE [X_IAktZatrudnienie]=:Employment "
                   u"AND %1 ORDER BY [OkresOd], [X_I]"_s.arg(approvedContracts),
                   {{u"Employment"_s, PDM->ZatrT[u"X_I"].AsInteger()}});
    TermsOfChain chain;
    for (TDataSet &row = *rows; !row.Eof(); row.Next()) {
        Terms terms = {.row = row[u"X_I"].AsInteger(),
                       .kind = row[u"Typ_umowy"].AsInteger(),
                       .agreement = row[u"X_IAngaz"].AsInteger(),
                       .from = row[u"OkresOd"].AsDateTime()};
        for (const Term &term : plainTerms) {
            Values &values = terms.plain.emplace_back();
            for (const QStringView column : term.columns)
                values.push_back(row.FieldByName(column).Value());
        }
        for (int number = 1; number <= payItemCount(row); ++number) {
            const PayItem item = payItem(row, number);
            terms.components.push_back(item.component.AsInteger());
            terms.pay.push_back(item.given.Value());
        }
        chain.push_back(std::move(terms));
    }
    return chain;
}

const Terms *rowBefore(const TermsOfChain &chain, int row) {
    const auto own = std::ranges::find(chain, row, &Terms::row);
    return own == chain.end() || own == chain.begin() ? nullptr : &*std::prev(own);
}

// A value of a later row, with that of the row before it: then and now.
template <typename Value>
class Inherited {
public:
    Inherited(const Value &own, const Value &ownBefore, const Value &source, const Value &sourceBefore)
        : isCopy(own == ownBefore && own == sourceBefore && own != source),
          isDisputed(own == ownBefore && own != sourceBefore && source != sourceBefore && own != source) {}

    const bool isCopy, isDisputed;
};

QString shown(const Term &term, const Values &values) {
    if (term.columns.front() == u"X_IStanowiska")
        return selectValue(u"SELECT [Nazwa] FROM STANOW WITH (NOLOCK) WHERE [X_I]=:Key"_s,
                           {{u"Key"_s, values.front()}})
            .toString();
    QStringList texts;
    for (const Variant &value : values)
        texts += value.toString();
    return texts.join(u'/');
}

void warnOfDispute(const Terms &row, const QString &name, const QString &own, const QString &earlier) {
    WarningMsg(
        u"Późniejsza zmiana warunków, od %1, ma inną wartość (%2): %3, a wcześniejsza: %4. Sprawdź, która "
        u"obowiązuje."_s.arg(formatDateTime(u"dd-mm-yyyy", row.from), name, own, earlier));
}

// With what its pay items come to by them.
void changeTermsOf(int row, const std::function<void(TDataSet &)> &assign) {
    RADOTable &contracts = *PDM->UmPracaT;
    const TableWalk walk(contracts);
    const QScopedValueRollback sameItems(PDM->DisableAngazChange, true),
        onlyAtThePost(contracts.AutoCalcFields, false);
    if (contracts.Locate(u"X_I"_s, row, {}, true))
        changeQuietly(contracts, [&] {
            {
                const QScopedValueRollback computedBelow(PDM->umpracaDisableZadanyChange, true);
                assign(contracts);
            }
            PDM->CompileAngaz();
        });
}

class LaterRow {
public:
    LaterRow(Terms &row, const Terms &before, const Terms &source, const Terms &sourceBefore)
        : row(row), before(before), source(source), sourceBefore(sourceBefore) {}

    bool follow() { // false when nothing has changed
        for (size_t term = 0; term < plainTerms.size(); ++term) {
            const Inherited value(row.plain[term], before.plain[term], source.plain[term],
                                  sourceBefore.plain[term]);
            if (value.isDisputed)
                warnOfDispute(row, plainTerms[term].name.toString(), shown(plainTerms[term], row.plain[term]),
                              shown(plainTerms[term], source.plain[term]));
            if (value.isCopy)
                row.plain[term] = source.plain[term], hasChanged = true;
        }
        followPay();
        if (hasChanged)
            store();
        return hasChanged;
    }

private:
    // The items are numbered by the agreement: with another one only the whole can follow.
    void followPay() {
        if (source.components != sourceBefore.components || row.components != source.components) {
            if (row.components != sourceBefore.components || row.pay != sourceBefore.pay ||
                row.components != before.components || row.pay != before.pay)
                return;
            row.agreement = source.agreement;
            row.components = source.components;
            row.pay = source.pay;
            hasChanged = takesAgreement = true;
            return;
        }
        for (size_t item = 0; item < row.pay.size(); ++item) {
            const Inherited value(row.pay[item], before.pay.size() > item ? before.pay[item] : Variant(),
                                  source.pay[item], sourceBefore.pay[item]);
            if (value.isDisputed)
                if (const auto component = MmDM->component(row.components[item]))
                    warnOfDispute(row, component->Nazwa, row.pay[item].toString(),
                                  source.pay[item].toString());
            if (value.isCopy)
                row.pay[item] = source.pay[item], hasChanged = true;
        }
    }

    void store() const {
        changeTermsOf(row.row, [this](TDataSet &contract) {
            for (size_t term = 0; term < plainTerms.size(); ++term)
                for (size_t column = 0; column < plainTerms[term].columns.size(); ++column)
                    setWhenOther(contract.FieldByName(plainTerms[term].columns[column]),
                                 row.plain[term][column]);
            if (takesAgreement) {
                contract[u"X_IAngaz"].SetAsInteger(row.agreement);
                contract[u"X_SkladnikCount"].SetAsInteger(int(row.components.size()));
            }
            for (size_t item = 0; item < row.pay.size(); ++item) {
                const PayItem fields = payItem(contract, int(item) + 1);
                setWhenOther(fields.component, row.components[item]);
                setWhenOther(fields.given, row.pay[item]);
            }
        });
    }

    Terms &row;
    const Terms &before, &source, &sourceBefore;
    bool hasChanged = false, takesAgreement = false;
};

} // namespace

// Nearly every row is entered as the last one.
void rememberTermsOfChain(TDateTime since) {
    const bool hasLaterRows =
        findValue(u"SELECT TOP 1 [X_I] FROM UMPRACA WITH (NOLOCK) WHERE [X_IAktZatrudnienie]=:Employment AND "
                  u"[OkresOd]>:Since"_s,
                  {{u"Employment"_s, PDM->ZatrT[u"X_I"].AsInteger()}, {u"Since"_s, Variant::dateTime(since)}})
            .has_value();
    termsBefore = hasLaterRows ? readTerms() : TermsOfChain();
}

void passTermsToLaterRows(TDateTime) {
    if (PDM->ImportingContracts || PDM->DeletingZatr || PDM->DeletingPracownik)
        return;
    const TermsOfChain before = std::exchange(termsBefore, {});
    if (before.empty())
        return;
    TermsOfChain now = readTerms();
    bool hasChanged = false;
    for (size_t place = 1; place < now.size(); ++place) {
        Terms &row = now[place];
        const auto own = std::ranges::find(before, row.row, &Terms::row);
        const Terms *sourceBefore = rowBefore(before, row.row);
        if (row.kind != tuUmowa && own != before.end() && sourceBefore) // a contract states all its terms
            hasChanged |= LaterRow(row, *own, now[place - 1], *sourceBefore).follow();
    }
    termsBefore = std::move(now); // what it has written itself is a change, too, but the chain follows by now
    if (hasChanged) {
        LDM->TmpUmPracaT->_Requery(false, true, false); // by which others ask for the terms of a day
        PDM->umChangedDates = true;
        PDM->UpdateZatrTDates(uzdDontForce); // the last one names his position
    }
}
