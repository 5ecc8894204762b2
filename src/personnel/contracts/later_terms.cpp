#include "personnel/contracts/later_terms.h"

#include "foundation/messages.h"
#include "payroll/pay_component_module.h"
#include "personnel/contracts/approved_contracts.h"
#include "personnel/contracts/contract_kinds.h"
#include "personnel/contracts/contract_terms.h"
#include "personnel/contracts/pay_item_fields.h"
#include "personnel/contracts/title_codes.h"
#include "personnel/personnel_module.h"
#include "platform/dataset/field_value.h"
#include "platform/system/format_date.h"
#include "tables/description/field_rules.h"
#include "tables/rows_by_sql.h"

#include <map>

using namespace Qt::StringLiterals;

namespace {

// What a row says about one thing, in columns that only together say something.
struct Term {
    QStringList columns;
    int component = 0; // of a pay item
    int number = 0;    // among its row's items of that component
    std::vector<Variant> values = {};

    QString name() const { return component != 0 ? QString::number(component) : columns.front(); }
    bool isSameAs(const Term &other) const {
        return component == other.component &&
               (component != 0 ? number == other.number : columns == other.columns);
    }
};

// What another row says about the same. It has no item for a component that was made after it: it pays 0 of
// that.
Term sameIn(const std::vector<Term> &terms, Term term) {
    const auto found = std::ranges::find_if(terms, [&](const Term &each) { return each.isSameAs(term); });
    term.values = found == terms.end() ? std::vector{Variant(0.)} : found->values;
    return term;
}

const QString endOfWork = u"Data_zakonczenia_pracy"_s;
const Term agreement = {{u"X_IAngaz"_s, u"X_AngDyn"_s}}; // decides which items there are

std::vector<Term> plainTerms() {
    std::vector<Term> terms = {
        {{u"Etat_licznik"_s, u"Etat_mianownik"_s}}, {{endOfWork, u"Rodzaj_umowy"_s}}, agreement};
    for (const TField *term : termsOf(*PDM->UmPracaT))
        if (std::ranges::none_of(terms,
                                 [&](const Term &known) { return known.columns.contains(term->FieldName); }))
            terms.push_back({{term->FieldName}});
    return terms;
}

struct Terms {
    int row = 0, kind = 0;
    bool isLast = false;
    TDateTime from = 0;
    QStringList typedIn;
    std::vector<Term> plain, pay;
};
using TermsOfChain = std::vector<Terms>;

Variant &endIn(Terms &row) {
    return std::ranges::find_if(row.plain, [](const Term &term) { return term.columns.contains(endOfWork); })
        ->values.front();
}

TermsOfChain termsBefore;

TermsOfChain readTerms() {
    const auto rows =
        selectRows(u"SELECT * FROM UMPRACA WITH (NOLOCK) WHERE [X_IAktZatrudnienie]=:Employment "
                   u"AND %1 ORDER BY [OkresOd], [X_I]"_s.arg(approvedContracts),
                   {{u"Employment"_s, PDM->ZatrT[u"X_I"].AsInteger()}});
    const std::vector<Term> plain = plainTerms();
    TermsOfChain chain;
    for (const TDataSet &row : rows) {
        Terms terms = {.row = row[u"X_I"].AsInteger(),
                       .kind = row[u"Typ_umowy"].AsInteger(),
                       .from = row[u"OkresOd"].AsDateTime(),
                       .typedIn = row[u"X_Wpisane"].AsString().split(u' ', Qt::SkipEmptyParts),
                       .plain = plain};
        for (Term &term : terms.plain)
            for (const QString &column : term.columns)
                term.values.push_back(valueOfTerm(row.FieldByName(column)));
        std::map<int, int> met;
        for (int number = 1; number <= payItemCount(row); ++number) {
            const PayItem item = payItem(row, number);
            const int component = item.component.AsInteger();
            terms.pay.push_back({{item.given.FieldName}, component, ++met[component], {item.given.Value()}});
        }
        chain.push_back(std::move(terms));
    }
    if (!chain.empty())
        chain.back().isLast = true;
    return chain;
}

// The field that shows what a key stands for.
const TField &shownField(const QString &column) {
    for (const TField *field : PDM->UmPracaT->Fields())
        if (field->LookupDataSet && field->KeyFields == column)
            return *field;
    return PDM->UmPracaT->FieldByName(column);
}

QString shown(const Term &term, const Term &other) {
    QStringList texts;
    for (size_t i = 0; i < term.values.size(); ++i) {
        if (term.values[i] == other.values[i])
            continue;
        const TField &field = shownField(term.columns[i]);
        const Variant &value = term.values[i];
        if (field.LookupDataSet)
            texts += static_cast<RADOTable &>(*field.LookupDataSet)
                         .GetLookup(field.LookupKeyFields, value, field.LookupResultField)
                         .toString();
        else
            texts += term.component != 0 ? value.toString() : displayText(field.DataType(), value, {});
    }
    return texts.join(u'/');
}

void warnOfDispute(TDateTime from, const Term &own, const Term &earlier) {
    const auto component = MmDM->component(own.component);
    WarningMsg(
        u"Późniejsza zmiana warunków, od %1, ma inną wartość (%2): %3, a wcześniejsza: %4. Sprawdź, która "
        u"obowiązuje."_s.arg(formatDateTime(u"dd-mm-yyyy", from),
                             component ? component->Nazwa : shownField(own.columns.front()).DisplayLabel(),
                             shown(own, earlier), shown(earlier, own)));
}

// The title of insurance follows the kind of worker, but for the digits of his pension and disability.
void followWorker(const TDataSet &contract, int former) {
    TField &title = contract[u"Kod_tytulu_ubezpieczenia"];
    const QString usual = titleOfWorker(former),
                  now = titleOfWorker(contract[u"Rodzaj_pracownika"].AsInteger());
    if (now != usual && !usual.isEmpty() && title.AsString().startsWith(usual))
        title.SetAsString(now + title.AsString().mid(usual.size()));
}

void store(const Terms &row) {
    PDM->changeContract(row.row, [&] {
        const TDataSet &contract = *PDM->UmPracaT;
        const auto assign = [&](const Term &term) {
            for (size_t i = 0; i < term.values.size(); ++i)
                if (row.kind != tuZakonczenie || term.columns[i] != endOfWork)
                    setWhenOther(contract.FieldByName(term.columns[i]), term.values[i]);
        };
        const int formerWorker = contract[u"Rodzaj_pracownika"].AsInteger();
        std::ranges::for_each(row.plain, assign);
        followWorker(contract, formerWorker);
        if (row.isLast && row.kind != tuZakonczenie)
            setWhenOther(contract[u"OkresDo"], contract.FieldByName(endOfWork).Value());
        setWhenOther(contract[u"X_Wpisane"], row.typedIn.join(u' '));
        setWhenOther(contract[u"X_SkladnikCount"], int(row.pay.size()));
        for (int number = 0; const Term &item : row.pay) {
            setWhenOther(payItem(contract, ++number).component, item.component);
            assign(item);
        }
        PDM->CompileAngaz();
    });
}

// A later row, and the one from which it has its terms: now and then.
struct LaterRow {
    Terms &row;
    const Terms &before, &source, &sourceBefore;
    bool hasChanged = false;

    bool follow() { // false when nothing has changed
        followEach(&Terms::plain);
        if (sameIn(row.plain, agreement).values == sameIn(source.plain, agreement).values)
            addItemsOf(source);
        followEach(&Terms::pay);
        if (hasChanged)
            store(row);
        return hasChanged;
    }

    void addItemsOf(const Terms &other) {
        for (const Term &item : other.pay)
            if (std::ranges::none_of(row.pay, [&](const Term &own) { return own.isSameAs(item); })) {
                const auto place = std::ranges::find(row.pay, 0, &Term::component);
                const int number = int(place - row.pay.begin()) + 1;
                if (number > mostPayItems)
                    return;
                if (place == row.pay.end())
                    row.pay.emplace_back();
                row.pay[size_t(number - 1)] = {
                    {numberedColumn(u"X_%1Zadany", number)}, item.component, item.number, {Variant(0.)}};
            }
    }

    void followEach(std::vector<Term> Terms::*terms) {
        for (Term &own : row.*terms) {
            const Term now = sameIn(source.*terms, own), then = sameIn(sourceBefore.*terms, own);
            if (own.values != sameIn(before.*terms, own).values)
                continue;
            const bool isTypedIn = row.typedIn.contains(own.name());
            if (own.values == now.values) {
                if (own.values != then.values && !isTypedIn) // from now on it looks like a copy
                    row.typedIn += own.name(), hasChanged = true;
            } else if (own.values == then.values && !isTypedIn) {
                own.values = now.values, hasChanged = true;
            } else if (now.values != then.values) {
                warnOfDispute(row.from, own, now);
            }
        }
    }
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
    TermsOfChain before = std::exchange(termsBefore, {});
    if (before.empty())
        return;
    TermsOfChain now = readTerms();
    bool hasChanged = false;
    for (size_t place = 1; place < now.size(); ++place) {
        Terms &row = now[place];
        const auto own = std::ranges::find(before, row.row, &Terms::row);
        // A contract states all its terms.
        if (row.kind == tuUmowa || own == before.end() || own == before.begin())
            continue;
        Terms &sourceBefore = *std::prev(own);
        if (row.kind == tuZakonczenie) // its end is its own: only the kind of contract follows
            endIn(row) = endIn(*own) = endIn(sourceBefore);
        hasChanged |= LaterRow{row, *own, now[place - 1], sourceBefore}.follow();
    }
    termsBefore = std::move(now); // what it has written itself is a change, too, but the chain follows by now
    if (hasChanged)
        PDM->passDatesOn(); // the last one names his position
}
