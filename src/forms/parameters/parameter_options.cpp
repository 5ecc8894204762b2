#include "forms/parameters/parameter_options.h"

#include "payroll/pay_component_module.h"
#include "platform/ado/ado_query.h"
#include "platform/system/format_number.h"
#include "tables/rows_by_sql.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

constexpr QStringView yes = u"tak", no = u"nie";

// The blanks are part of the items: they align the numbers.
struct FixedItems {
    std::initializer_list<ParameterKey> keys;
    std::initializer_list<QStringView> items;
    int whenEmpty = 0;
    QStringView ofOtherTexts = u"0";
};
constexpr FixedItems fixedItems[] = {
    {.keys = {u"jak_zaokr_pod"},
     .items = {u"  1 gr", u" 10 gr", u"  1 zł"},
     .whenEmpty = 2,
     .ofOtherTexts = u"2"},
    {.keys = {u"jak_zaokr_url3", u"jak_zaokr_urla"},
     .items = {u"    1 gr", u"  0,1 gr", u" 0,01 gr", u"0,001 gr"}},
    {.keys = {u"jak_zaokr_etat"}, .items = {u"  0,01", u" 0,001", u"0,0001"}},
    {.keys = {u"jak_kurs"},
     .items = {u"wypłaty", u"do wyn.", u"od wyn.", u"wypłaty -1", u"do wyn. -1", u"od wyn. -1"}},
    {.keys = {u"pomn_niepr"}, .items = {u"1/30", u"1/ndp", u"1/ndmies"}, .ofOtherTexts = u"2"},
    {.keys = {u"pomn_nieobj"}, .items = {u"1/30", u"1/ndp", u"1/ndmies"}, .ofOtherTexts = u"1"},
    {.keys = {u"nom_min_kraj"}, .items = {u"1/ngp", u"1/ngp_kal"}},
};

QStringList costKindsToChoose() {
    QStringList items = {no.toString()};
    if (dtmTabele) {
        dtmTabele->WczytajKosztParametry(); // others may have added some
        for (const CostKind &kind : *dtmTabele->costKinds())
            items += kind.name;
    }
    return items;
}

RADOTable &reportsOf(ParameterKey key) {
    return key == ParameterKey(u"dw")   ? *MmDM->WynagrodzeniaT
           : key == ParameterKey(u"dz") ? *MmDM->ZestawieniaKosztoweT
                                        : *MmDM->ZbiorowkaT;
}

} // namespace

ParameterOptions::ParameterOptions(ParameterKey key) : kind(key->kind) {
    if (kind == ParameterKind::yesNo) {
        items = {yes.toString(), no.toString()};
    } else if (key == ParameterKey(u"dk")) {
        items = costKindsToChoose();
        ofOtherTexts = u"-1";
    } else if (kind == ParameterKind::choice) {
        const FixedItems &fixed = *std::ranges::find_if(
            fixedItems, [&](const FixedItems &row) { return std::ranges::count(row.keys, key) > 0; });
        for (const QStringView item : fixed.items)
            items += item.toString();
        whenEmpty = fixed.whenEmpty;
        ofOtherTexts = fixed.ofOtherTexts;
    } else if (kind == ParameterKind::letters) {
        // The letter is the report's place among all of them, whatever of them a host shows.
        RADOTable &reports = reportsOf(key);
        reports.Reopen();
        const auto rows = selectRows(databaseOf(reports),
                                     u"SELECT [Pokazywac] FROM %1 ORDER BY [X_I]"_s.arg(reports.TableName));
        for (int place = 0; !rows->Eof(); rows->Next(), ++place)
            if ((*rows)[u"Pokazywac"].AsBoolean()) {
                letters += QChar(char16_t(u'A' + place));
                items += QString::number(place + 1);
            }
    }
}

int ParameterOptions::placeOf(const QString &value) const {
    if (kind == ParameterKind::yesNo)
        return value == u"true" ? 0 : 1;
    const bool isUnset = value.isEmpty() || value == u"true"; // as older programs stored it
    bool isNumber = true;
    const int place = isUnset ? whenEmpty : value.toInt(&isNumber);
    return isNumber ? place : -1;
}

std::optional<QString> ParameterOptions::valueOf(const QString &text, int chosen) const {
    switch (kind) {
    case ParameterKind::yesNo: {
        const QString word = text.toLower();
        if (word == yes || word == u"true")
            return u"true"_s;
        return word == no || word == u"false" ? std::optional(u"false"_s) : std::nullopt;
    }
    case ParameterKind::choice: {
        const qsizetype place = items.value(chosen) == text ? chosen : items.indexOf(text);
        return place < 0 ? ofOtherTexts.toString() : QString::number(place);
    }
    case ParameterKind::letters: {
        const auto isKnown = [this](QChar letter) { return letters.contains(letter, Qt::CaseInsensitive); };
        return std::ranges::all_of(text, isKnown) ? std::optional(text) : std::nullopt;
    }
    default:
        return readCurrency(text) ? std::optional(text) : std::nullopt;
    }
}
