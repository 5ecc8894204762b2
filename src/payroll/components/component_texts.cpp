/*
 * Gives the fields of SkladnikT their handlers for showing and entering text, so that stored
 * numbers appear as words of a list, letters, tak or nie, names of cost kinds, and formulas with
 * names. The constructor sets the handlers once; they fetch their lists and names at each call, so
 * later changes to those are seen without setting them again. A formula is shown through
 * formulaWithNames and goes back through Zamien_na_numery, which gathers the current names first.
 */
#include "payroll/components/component_texts.h"

#include "foundation/code_fields.h"
#include "payroll/components/formula_names.h"
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/catalogue.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// These show "<błędna wartość>" like the codes of other modules; all others are list columns.
constexpr QStringView indexColumns[] = {u"DD",      u"Typ_pola_Wz", u"Typ_pola_Ww", u"Prec",
                                        u"Kod_USR", u"Kod_P11Zagr", u"X_IAngaz"};

// The place of a letter is its bit, so the order must not change: stored values depend on it.
constexpr QStringView letters = u"ABCDEFGHIJKLMNOPQRSTUVWXYZ", baseLetters = u"ERCWFGPMXY";
constexpr QStringView noCostKind = u"nie wchodzi", costKindLater = u"oblicz na zestawieniu ...";

// A list has a place for every value up to its last; those without a meaning show nothing.
void PolaTKod_GetText(const TField &field, QString &text, const TSI &codes, int last) {
    // Without Values the value itself is the place in Texts. With Values 1, 3, 7 and last 7, the
    // value 3 shows the second text, 4 is not found and shows nothing, and 8 shows "!!!".
    const int value = field.AsInteger();
    const qsizetype place =
        codes.Values.empty() ? value : std::ranges::find(codes.Values, value) - codes.Values.begin();
    text = value < 0 || value > last ? u"!!!"_s : codes.Texts.value(place);
}

void PolaTKod_SetText(TField &field, const QString &text, const TSI &codes) {
    if (text.isEmpty())
        field.SetAsInteger(0);
    else if (codes.Values.empty())
        SmallIntSetText(field, text, codes.Texts);
    else
        ExtSmallIntSetText(field, text, codes.Texts, codes.Values);
}

// The bound is fixed when the handlers are set, while the texts are asked for at each call.
void showAsList(TField &field, int last, const std::function<TSI()> &codes) {
    field.OnGetText = [=](TField &sender, QString &text, bool) {
        PolaTKod_GetText(sender, text, codes(), last);
    };
    field.OnSetText = [=](TField &sender, const QString &text) { PolaTKod_SetText(sender, text, codes()); };
}

// Shows a set of bits as the letters of the list, the lowest bit first, and stores typed letters
// by their place in the alphabet: "AC" with the full alphabet gives 1 + 4 = 5. Characters outside
// the alphabet are skipped, and a repeated letter changes nothing. Without a list the shown text
// is empty.
void showAsLetters(TField &field, QStringView alphabet,
                   const std::function<std::span<const TSkladLista>()> &list = {}) {
    field.OnGetText = [=](TField &sender, QString &text, bool) {
        text.clear();
        int bits = sender.AsInteger();
        for (const TSkladLista &entry : list ? list() : std::span<const TSkladLista>()) {
            if (bits & 1)
                text += entry.skrot;
            bits >>= 1;
        }
    };
    field.OnSetText = [=](TField &sender, const QString &text) {
        int bits = 0;
        for (const QChar letter : text)
            if (const qsizetype bit = alphabet.indexOf(letter); bit >= 0)
                bits |= 1 << bit;
        sender.SetAsInteger(bits);
    };
}

void showAsTakNie(TField &field) {
    field.OnGetText = [](TField &sender, QString &text, bool) {
        text = sender.AsBoolean() ? u"tak"_s : u"nie"_s;
    };
    // Whatever is not exactly "tak", an empty text included, stores false.
    field.OnSetText = [](TField &sender, const QString &text) { sender.SetAsBoolean(text == u"tak"); };
}

void showAsCostKind(TField &field) {
    field.OnGetText = [](TField &sender, QString &text, bool) {
        // This value has a fixed text and is not looked up. A number that the table lacks, such as
        // 0 for no kind, falls back to noCostKind.
        if (sender.AsInteger() == costKindOnStatement)
            text = costKindLater.toString();
        else
            text = findValue(commonDatabase, u"SELECT [NAZWA] FROM RODZ_KO WHERE [NR]=:Number"_s,
                             {{u"Number"_s, sender.AsInteger()}})
                       .value_or(noCostKind.toString())
                       .toString();
    };
    field.OnSetText = [](TField &sender, const QString &text) {
        // The two fixed texts are tried first, as they are not found by name. A name that the
        // table lacks leaves the field as it was.
        if (text == noCostKind || text == costKindLater)
            sender.SetAsInteger(text == noCostKind ? 0 : costKindOnStatement);
        else if (const auto number = findValue(
                     commonDatabase, u"SELECT [NR] FROM RODZ_KO WHERE [NAZWA]=:Name"_s, {{u"Name"_s, text}}))
            sender.SetValue(*number);
    };
}

// An empty result tells formulaWithNames to leave the number in place.
QString shortNameOfField(int id) {
    const auto entries = catalogue::entries();
    const auto found = std::ranges::find(entries, id, &catalogue::Entry::id);
    return found == entries.end() ? QString() : catalogue::shortNameOf(*found).toString();
}

QString nameOfComponent(int id) {
    const auto component = MmDM->component(id);
    return component ? component->Nazwa : QString();
}

FormulaNames namesInForce() {
    // Must come before the components are read, so that the names are gathered after the check for
    // changes.
    MmDM->lookForChangedDefinitions();
    FormulaNames names;
    for (const ComponentDefinition &component : MmDM->components())
        names.components.emplace_back(component.X_I, component.Nazwa);
    for (const catalogue::Entry &entry : catalogue::entries())
        names.fields.emplace_back(entry.id, catalogue::shortNameOf(entry).toString());
    return names;
}

} // namespace

ComponentTexts::ComponentTexts() {
    showListCodes();
    showLetters();
    showFormulas();
    showAsCostKind(SkladnikT[u"Kod_WKO"]);
    for (const QStringView name : {u"DL", u"DP", u"PE", u"DLWZ", u"DPWZ", u"BoldPrint"})
        showAsTakNie(SkladnikT->FieldByName(name));
}

void ComponentTexts::showListCodes() {
    for (const TSI &declared : SkladnikT->DeclaredCodes) {
        if (std::ranges::count(indexColumns, declared.FieldName) > 0)
            continue;
        // The bound is the last of Values, so these must ascend. Without them four texts give 3,
        // as places count from 0.
        const int last = declared.Values.empty() ? int(declared.Texts.size()) - 1 : declared.Values.back();
        // The declaration is copied, to serve as a fallback after the loop ends. The handler also
        // keeps this object, which must therefore live as long as the handler may be called.
        showAsList(SkladnikT->FieldByName(declared.FieldName), last, [this, declared] {
            const TSI *inForce = SkladnikT->CodeTexts(declared.FieldName); // users may have reworded them
            return inForce ? *inForce : declared;
        });
    }
    showAsList(SkladnikT[u"Link_SYS"], SysField::count,
               [] { return TSI{.Texts = MmDM->SYS_Lista, .Values = MmDM->SYS_Values}; });
}

void ComponentTexts::showLetters() {
    showAsLetters(SkladnikT[u"Kod_POB"], letters, [] { return std::span(MmDM->POB_Lista); });
    showAsLetters(SkladnikT[u"Kod_WDN"], letters, [] { return std::span(MmDM->WDN_Lista); });
    // These take letters, but have no list from which to show them.
    showAsLetters(SkladnikT[u"Kod_WZB"], letters);
    showAsLetters(SkladnikT[u"Kod_WKW"], letters);
    showAsLetters(SkladnikT[u"Kod_WZK"], letters);
    // Here the bits follow baseLetters: "E" stores 1, "R" 2 and "C" 4, whatever their places in
    // the full alphabet.
    showAsLetters(SkladnikT[u"Kod_WPN"], baseLetters);
}

void ComponentTexts::showFormulas() {
    for (const QStringView name : {u"Definicja", u"Definicja1", u"Definicja2"}) {
        TField &field = SkladnikT->FieldByName(name);
        // Showing needs only a lookup for each number met; entering needs the whole list of names,
        // since a name is found by comparing them all.
        field.OnGetText = [](TField &sender, QString &text, bool) {
            text = sender.AsString();
            if (!text.isEmpty())
                text = formulaWithNames(text, {nameOfComponent, shortNameOfField});
        };
        field.OnSetText = [this](TField &sender, const QString &text) {
            sender.SetAsString(Zamien_na_numery(text));
        };
    }
}

// What matches no name is kept as written, so a misspelt name ends up in the stored formula.
QString ComponentTexts::Zamien_na_numery(const QString &str_in) {
    return formulaWithNumbers(str_in, namesInForce());
}
