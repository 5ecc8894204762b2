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

// What a row says about one thing, in columns that only together say something.
struct Term {
    QString name;
    std::vector<QString> columns;
    int component = 0; // of a pay item, which has no name here
    std::vector<Variant> values = {};

    bool operator==(const Term &) const = default;
};
const std::vector<Term> plainTerms = {
    {u"stanowisko"_s, {u"X_IStanowiska"_s}},
    {u"zawód"_s, {u"X_IZawod"_s}},
    {u"etat"_s, {u"Etat_licznik"_s, u"Etat_mianownik"_s}},
    {u"okres etatu"_s, {u"Etat_okres"_s}},
    {u"miejsce wykonywania pracy"_s, {u"Miejsce_wykonywania_pracy"_s}},
};

struct Terms {
    int row = 0, kind = 0, agreement = 0;
    TDateTime from = 0;
    std::vector<Term> plain, pay;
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
                       .from = row[u"OkresOd"].AsDateTime(),
                       .plain = plainTerms};
        for (Term &term : terms.plain)
            for (const QString &column : term.columns)
                term.values.push_back(row.FieldByName(column).Value());
        for (int number = 1; number <= payItemCount(row); ++number) {
            const PayItem item = payItem(row, number);
            terms.pay.push_back(
                {{}, {item.given.FieldName}, item.component.AsInteger(), {item.given.Value()}});
        }
        chain.push_back(std::move(terms));
    }
    return chain;
}

const Terms *rowBefore(const TermsOfChain &chain, int row) {
    const auto own = std::ranges::find(chain, row, &Terms::row);
    return own == chain.end() || own == chain.begin() ? nullptr : &*std::prev(own);
}

QString shown(const Term &term) {
    if (term.columns.front() == u"X_IStanowiska")
        return selectValue(u"SELECT [Nazwa] FROM STANOW WITH (NOLOCK) WHERE [X_I]=:Key"_s,
                           {{u"Key"_s, term.values.front()}})
            .toString();
    QStringList texts;
    for (const Variant &value : term.values)
        texts += value.toString();
    return texts.join(u'/');
}

void warnOfDispute(TDateTime from, const Term &own, const Term &earlier) {
    const auto component = MmDM->component(own.component);
    WarningMsg(
        u"Późniejsza zmiana warunków, od %1, ma inną wartość (%2): %3, a wcześniejsza: %4. Sprawdź, która "
        u"obowiązuje."_s.arg(formatDateTime(u"dd-mm-yyyy", from), component ? component->Nazwa : own.name,
                             shown(own), shown(earlier)));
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

void store(const Terms &row, bool takesAgreement) {
    changeTermsOf(row.row, [&](TDataSet &contract) {
        const auto assign = [&contract](const Term &term) {
            for (size_t i = 0; i < term.columns.size(); ++i)
                setWhenOther(contract.FieldByName(term.columns[i]), term.values[i]);
        };
        std::ranges::for_each(row.plain, assign);
        if (takesAgreement) {
            contract[u"X_IAngaz"].SetAsInteger(row.agreement);
            contract[u"X_SkladnikCount"].SetAsInteger(int(row.pay.size()));
        }
        for (int number = 0; const Term &item : row.pay) {
            setWhenOther(payItem(contract, ++number).component, item.component);
            assign(item);
        }
    });
}

// A later row, and the one from which it has its terms: then and now.
class LaterRow {
public:
    LaterRow(Terms &row, const Terms &before, const Terms &source, const Terms &sourceBefore)
        : row(row), before(before), source(source), sourceBefore(sourceBefore) {}

    bool follow() { // false when nothing has changed
        followEach(&Terms::plain);
        // The items are numbered by the agreement: with another one only the whole can follow.
        const bool isSameAgreement = haveSameItems(source, sourceBefore) && haveSameItems(row, source),
                   takesAgreement = !isSameAgreement && row.pay == sourceBefore.pay && row.pay == before.pay;
        if (isSameAgreement)
            followEach(&Terms::pay);
        if (takesAgreement) {
            row.agreement = source.agreement;
            row.pay = source.pay;
            hasChanged = true;
        }
        if (hasChanged)
            store(row, takesAgreement);
        return hasChanged;
    }

private:
    static bool haveSameItems(const Terms &one, const Terms &other) {
        return std::ranges::equal(one.pay, other.pay, {}, &Term::component, &Term::component);
    }

    void followEach(std::vector<Term> Terms::*terms) {
        for (size_t i = 0; i < (row.*terms).size(); ++i) {
            Term &own = (row.*terms)[i];
            const Term &now = (source.*terms)[i];
            const std::vector<Variant> &then = (sourceBefore.*terms)[i].values,
                                       ownBefore = i < (before.*terms).size() ? (before.*terms)[i].values
                                                                              : std::vector<Variant>(1);
            if (own.values != ownBefore || own.values == now.values)
                continue;
            if (own.values == then)
                own.values = now.values, hasChanged = true;
            else if (now.values != then)
                warnOfDispute(row.from, own, now);
        }
    }

    Terms &row;
    const Terms &before, &source, &sourceBefore;
    bool hasChanged = false;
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
