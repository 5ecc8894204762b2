#include "payroll/system_fields/system_field.h"

#include "foundation/rounding.h"
#include "payroll/system_fields/catalogue.h"
#include "platform/system/exception.h"
#include "platform/system/format_number.h"

#include <cmath>
#include <limits>

using namespace Qt::StringLiterals;

namespace {

constexpr int longestParameterText = 70;

constinit std::array<FieldRule, SysField::count + 1> ruleOfField{};

template <typename Value>
Value converted(const std::optional<Value> &value, const ParameterValue &source, QStringView wanted) {
    if (!value)
        throw Exception(u"'%1' is not a valid %2 value"_s.arg(source.text(), wanted));
    return *value;
}

} // namespace

ParameterValue::ParameterValue(const QString &text)
    : written(text.left(longestParameterText)), number(text.isEmpty() ? 0 : readFloat(*written)),
      money(text.isEmpty() ? Money() : readCurrency(*written)) {}

QString ParameterValue::text() const { return written ? *written : currToStr(*money); }

Variant ParameterValue::as(eTypes type) const {
    switch (type) {
    case eBoolean:
        for (const auto &[word, truth] : {std::pair(u"true", true), std::pair(u"false", false)})
            if (!number && written->compare(QStringView(word), Qt::CaseInsensitive) == 0)
                return truth;
        return converted(number, *this, u"boolean") != 0;
    case eInteger: {
        const bool whole =
            number && *number == std::trunc(*number) && std::abs(*number) <= std::numeric_limits<int>::max();
        return int(converted(whole ? number : std::nullopt, *this, u"integer"));
    }
    case eCurrency:
        return converted(money, *this, u"currency");
    case eProcent:
        return converted(number, *this, u"floating point");
    case eString:
        break;
    }
    return text();
}

FieldRules::FieldRules(std::initializer_list<std::pair<int, FieldRule>> rules) {
    for (const auto &[id, rule] : rules)
        ruleOfField.at(size_t(id)) = rule;
}
FieldRules::FieldRules(std::span<const int> fields, FieldRule rule) {
    for (const int id : fields)
        ruleOfField.at(size_t(id)) = rule;
}

TPrzodek::TPrzodek(const catalogue::Entry &entry, int number, TDateTime today)
    : ClassName(entry.className), i_pola(entry.id), nr_pola(number), typPola(entry.type),
      aktywne(entry.inUse), UserCanModify(entry.entry == entry.overwritable),
      NoZero(entry.entry == entry.kept), alwaysTypedIn(entry.entry == entry.typedIn) {
    const catalogue::Texts texts = catalogue::textsOn(entry, today);
    origin = texts.name.toString();
    opis = texts.description.toString();
    wskPole = {{u"id", ParameterKind::amount, QString::number(i_pola), {}},
               {u"skrót", ParameterKind::fixed, catalogue::shortNameOf(entry).toString(), {}}};
    addRow(u"nazwa", origin);
    for (const catalogue::Keys &keys : {entry.parameters, entry.shown, entry.lastParameters})
        for (const ParameterKey key : keys)
            addRow(key);
}

void TPrzodek::addRow(ParameterKey key, const QString &value) {
    if (quint8 &first = rowOfKey[key.place()]; first == 0)
        first = quint8(wskPole.size());
    wskPole.push_back({key->label, key->kind, value, key});
}

bool TPrzodek::UserCanEdit() const {
    return alwaysTypedIn || (Czy_ma_wlasciwosc(u"automat") && !Element(eBoolean, eReq, u"automat").toBool());
}

void TPrzodek::Value(TCompiler &compiler, double &ww, double &dww) const {
    const double before = ww;
    if (!UserCanEdit() && !NoZero)
        ww = dww = 0;
    if (const FieldRule rule = ruleOfField[size_t(i_pola)])
        ww = rule(compiler, *this, before);
    dww = DisplayValue(ww);
}

double TPrzodek::FValue(TCompiler &compiler) const {
    double ww = 0, dww = 0;
    Value(compiler, ww, dww);
    return ww;
}

double TPrzodek::DisplayValue(double ww) const {
    if (typPola == tpTakNie)
        return ww != 0;
    return typPola == tpKwota ? MyRound(ww, -2 - precision) : ww;
}

const ParameterValue &TPrzodek::valueOf(ParameterKey key) const {
    const size_t row = rowOfKey[key.place()];
    if (row == 0)
        throw Exception(u"Nie znaleziono elementu %1: %2"_s.arg(ClassName, key->key));
    return wskPole[row].wartosc;
}

Variant TPrzodek::Element(eTypes etype, eOps required, ParameterKey nazwa_pola) const {
    if (required == eNoReq && rowOfKey[nazwa_pola.place()] == 0)
        return ParameterValue().as(etype);
    const ParameterValue &value = valueOf(nazwa_pola);
    try {
        return value.as(etype);
    } catch (const Exception &error) {
        throw Exception(
            u"Błąd konwersji w %1: %2\r\n\r\n%3"_s.arg(ClassName, nazwa_pola->key, error.message()));
    }
}

void TPrzodek::SetElement(ParameterKey nazwa_pola, const ParameterValue &Value) {
    if (const size_t row = rowOfKey[nazwa_pola.place()])
        wskPole[row].wartosc = Value;
}

QString TPrzodek::Wlasciwosc(ParameterKey key) const {
    return Czy_ma_wlasciwosc(key) ? wskPole[rowOfKey[key.place()]].wartosc.text() : QString();
}

QString TPrzodek::Wez_nazwe(QStringView label) {
    const std::optional<ParameterKey> key = ParameterKey::labelled(label);
    return key ? (*key)->key.toString() : QString();
}

TPrzodek &systemField(int id) {
    if (!SysField::exists(id))
        throw Exception(u"Nie ma pola systemowego %1"_s.arg(id));
    if (!tab_ob[size_t(id)])
        CreateObjects();
    return *tab_ob[size_t(id)];
}

void KasujPole() {
    openEditor = nullptr;
    last_paint = 0;
}

SwappedParameter::SwappedParameter(int id, ParameterKey key, Money amount)
    : field(systemField(id)), key(key), before(field.valueOf(key)) {
    field.SetElement(key, amount);
}

void ZapiszParametr(ParameterKey nazwa_pola, const ParameterValue &wartosc_pola, int nr_obiektu) {
    const auto setIn = [&](const std::unique_ptr<TPrzodek> &field) {
        if (field && field->Czy_ma_wlasciwosc(nazwa_pola))
            field->SetElement(nazwa_pola, wartosc_pola);
    };
    if (nazwa_pola->kind != ParameterKind::amount)
        return;
    if (nr_obiektu == 0)
        std::ranges::for_each(tab_ob, setIn);
    else if (SysField::exists(nr_obiektu))
        setIn(tab_ob[size_t(nr_obiektu)]);
}
