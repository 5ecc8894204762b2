#include "payroll/lists/print_settings.h"

#include "main/data.h"
#include "payroll/pay_list_module.h"

using namespace Qt::StringLiterals;

namespace {

const QString section = u"Wydruki plac"_s;

// None when the program's settings hold.
std::optional<ListDefinition::PrintSettings> ownSettings(const TDataSet &list) {
    const auto definition = LDM->definition(list[u"X_IDefList"].AsInteger());
    return definition && definition->print.Indywid ? std::optional(definition->print) : std::nullopt;
}

bool programSetting(const QString &key) { return DM->ReadLocalDefProgramIniBool(section, key, false); }

} // namespace

ListPrintSettings::ListPrintSettings() {
    constexpr int mostColumns = 50;
    DefListT[u"Il_kol"].OnValidate = [](TField &count) {
        if (count.AsInteger() < 0 || count.AsInteger() > mostColumns)
            throw Exception(u"Nieprawidłowa ilość kolumn wydruku listy"_s);
    };
}

int ListPrintSettings::GetPrintListKol() const {
    constexpr int usualColumns = 16;
    const auto own = ownSettings(*TmpListaT);
    return own ? own->Il_kol : DM->ReadLocalDefProgramIniInt(section, u"IloscKolumn"_s, usualColumns);
}

bool ListPrintSettings::GetPrintListTab() const {
    constexpr int tableForm = 1;
    const auto own = ownSettings(*ListaT);
    return own ? own->Forma == tableForm : programSetting(u"Tab"_s);
}

bool ListPrintSettings::GetPrintListZawWiersz() const {
    const auto own = ownSettings(*ListaT);
    return own ? own->Zaw_wiersz : programSetting(u"ZawijajWiersze"_s);
}

bool ListPrintSettings::GetPrintListLND() const {
    const auto own = ownSettings(*ListaT);
    return own ? own->LND : programSetting(u"LND"_s);
}
