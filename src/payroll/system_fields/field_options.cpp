/*
 * Reads and writes the options of the system fields in POLAINIT. Reading goes through a kept copy
 * of the whole table, a map by section and key, so it doesn't depend on the section that the open
 * table is filtered to. Writing goes through the open table, one section at a time, and only when
 * the value differs. When the stored rows have changed, lookForChangedOptions has the fields
 * initialize themselves again.
 */
#include "payroll/system_fields/field_options.h"

#include "foundation/my_lib_text.h"
#include "main/settings/setting_values.h"
#include "payroll/definition_tables.h"
#include "payroll/system_fields/system_field.h"
#include "platform/system/finally.h"
#include "tables/description/upkeep.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"

using namespace Qt::StringLiterals;

namespace {

struct StatutoryOption {
    QStringView section, key, value;
};
constexpr StatutoryOption statutoryOptions[] = {
    {u"PodstOpodat", u"zaokr_podst", u"true"}, // the tax base in whole złoty
    {u"PodatDoch", u"jak_zaokr_pod", u"2"},    // and so the advance
    {u"SklFP", u"kontrol_fp", u"true"},        // no Labour Fund below the minimum wage
    // The leave of whoever leaves on 31 December is worth what it was then, though he is paid in January.
    {u"WspEkwiwUrl", u"wsp_mies", u"true"},
    {u"DodWyr", u"pomn_niepr", u"1"}, // unpaid days lower the minimum wage as they lower the pay
};

// Older databases fill their columns up with blanks.
std::pair<QString, QString> placeOfOption(const QString &section, const QString &key) {
    // Used both for filling the map and for searching it, or the keys wouldn't meet: " SklFP " and
    // "sklfp" are the same section.
    return {section.trimmed().toLower(), key.trimmed().toLower()};
}

} // namespace

FieldOptions::FieldOptions() {
    PolaInitT->BeforeOpen = [this](TDataSet &) {
        placeDefinitions(*PolaInitT);
        upkeep::addIndexes(*PolaInitT);
    };
    PolaInitT->InitializeParameters = [this](TDataSet &) {
        PolaInitT->Parameters.ParamByName(u"Section").Value = u"";
    };
}

FieldOptions::Options FieldOptions::readOptions() {
    Options all;
    // emplace keeps the first entry of a key, so of duplicate rows the one with the lowest X_I
    // counts.
    for (const TDataSet &row : selectRows(databaseOf(*PolaInitT), u"SELECT * FROM POLAINIT ORDER BY [X_I]"_s))
        all.emplace(
            placeOfOption(row[u"SECTION"].AsString(), row[u"KEY"].AsString()),
            Option{row[u"X_I"].AsInteger(), row[u"TYPE"].AsInteger(), row[u"VALUE"].AsString().trimmed()});
    return all;
}

void FieldOptions::readOptionsAgain() {
    options.forget();
    // Marks these options as taken by the fields, so that lookForChangedOptions doesn't initialize
    // them again for the same rows.
    optionsOfFields = options.get();
}

void FieldOptions::lookForChangedOptions() {
    if (!_ObjectsCreated)
        return;
    options.lookAtCounter();
    const std::shared_ptr<const Options> now = options.get();
    // Remembers the new rows and compares them with the previous ones in one step. The same object
    // means that nothing was read anew.
    if (std::exchange(optionsOfFields, now) == now)
        return;
    for (const std::unique_ptr<TPrzodek> &field : tab_ob)
        if (field)
            field->InitIt();
}

void FieldOptions::FilterPolaIniSection(const QString &Section) {
    Variant &shown = PolaInitT->Parameters.ParamByName(u"Section").Value;
    // Spares a query when the section is already shown. The comparison minds the case of letters,
    // unlike findOption.
    if (shown.toString() == Section)
        return;
    shown = Section;
    PolaInitT->Requery();
}

std::optional<FieldOptions::Option> FieldOptions::findOption(const QString &Section, const QString &Ident) {
    if (!PolaInitT->Active())
        return std::nullopt;
    const Options &all = *options.get();
    const auto found = all.find(placeOfOption(Section, Ident));
    // Returns a copy, which stays valid when the options are read again.
    return found == all.end() ? std::nullopt : std::optional(found->second);
}

bool FieldOptions::ExistsPolaIniKey(const QString &Section, const QString &Ident) {
    return findOption(Section, Ident).has_value();
}

QString FieldOptions::ReadPolaIniString(const QString &Section, const QString &Ident,
                                        const QString &DefaultValue) {
    const std::optional<Option> option = findOption(Section, Ident);
    // An option of another type counts as absent: for a stored boolean this gives the default,
    // though ExistsPolaIniKey says true.
    return option && option->type == itString ? option->value : DefaultValue;
}

bool FieldOptions::ReadPolaIniBool(const QString &Section, const QString &Ident, bool DefaultValue) {
    const std::optional<Option> option = findOption(Section, Ident);
    return option && option->type == itBoolean ? StrToBool(option->value) : DefaultValue;
}

void FieldOptions::WritePolaIniCommon(const QString &Section, const QString &Ident, const QString &Value,
                                      int Type) {
    if (!PolaInitT->Active())
        return;
    // Looks for changes by others first, or the comparison below could skip a write on the
    // strength of an outdated value.
    options.lookAtCounter();
    const std::optional<Option> stored = findOption(Section, Ident);
    if (stored && stored->value == Value)
        return;
    const TableWalk walk(*PolaInitT);
    // Must come before Locate, which finds only rows of the section that is shown.
    FilterPolaIniSection(Section);
    // Runs on every way out, so an exception between Edit or Append and Post doesn't leave the
    // table in the middle of an edit.
    const Finally giveUp([this] { PolaInitT->Cancel(); });
    // If the row can't be found in the table any more, a new one is added. An existing row keeps
    // its type, section and key, and only its value changes.
    if (stored && PolaInitT->Locate(u"X_I"_s, stored->X_I, {}, true)) {
        PolaInitT->Edit();
    } else {
        PolaInitT->Append();
        PolaInitT[u"TYPE"].SetAsInteger(Type);
        PolaInitT[u"SECTION"].SetAsString(Section);
        PolaInitT[u"KEY"].SetAsString(Ident);
    }
    PolaInitT[u"VALUE"].SetAsString(Value);
    PolaInitT->Post();
}

void FieldOptions::WritePolaIniString(const QString &Section, const QString &Ident, const QString &Value) {
    WritePolaIniCommon(Section, Ident, Value, itString);
}

void FieldOptions::WritePolaIniBool(const QString &Section, const QString &Ident, bool Value) {
    WritePolaIniCommon(Section, Ident, MyLib::BoolToStr(Value), itBoolean);
}

void FieldOptions::storeStatutoryOptions() {
    PolaInitT->ForceReopen(); // which puts it into the database of the connected firm's definitions
    bool added = false;
    inTransaction(PolaInitT->_Bin, [&] {
        // Read afresh inside the transaction rather than taken from the kept options, so that the
        // check and the inserts go by the same rows.
        const Options stored = readOptions();
        // Only a missing key is filled in. A firm that has stored "1" for jak_zaokr_pod keeps it,
        // although the list has "2".
        for (const auto &[section, key, value] : statutoryOptions)
            if (!stored.contains(placeOfOption(section.toString(), key.toString()))) {
                insertUnstamped(*PolaInitT, {{u"TYPE"_s, int(itString)},
                                             {u"SECTION"_s, section.toString()},
                                             {u"KEY"_s, key.toString()},
                                             {u"VALUE"_s, value.toString()}});
                added = true;
            }
    });
    // Left until the transaction has ended, and skipped when no row was added.
    if (added)
        showChanges(*PolaInitT);
}
