#pragma once

#include "payroll/kept_rows.h"
#include "payroll/pay_definition_components.h"

#include <map>

// POLAINIT: the options of the system fields, each under the field's short name and its own key. While the
// table is closed, readers give their default and writers do nothing.
class FieldOptions : public virtual PayDefinitionComponents {
public:
    FieldOptions();

    void readOptionsAgain(); // opens the table; for fields that are about to take them
    void FilterPolaIniSection(const QString &Section);

    bool ExistsPolaIniKey(const QString &Section, const QString &Ident);
    QString ReadPolaIniString(const QString &Section, const QString &Ident, const QString &DefaultValue);
    bool ReadPolaIniBool(const QString &Section, const QString &Ident, bool DefaultValue);

    void WritePolaIniCommon(const QString &Section, const QString &Ident, const QString &Value, int Type);
    void WritePolaIniString(const QString &Section, const QString &Ident, const QString &Value);
    void WritePolaIniBool(const QString &Section, const QString &Ident, bool Value);

    // The roundings and checks that the law asks for. Adds those that nobody has stored yet.
    void storeStatutoryOptions();

protected:
    void lookForChangedOptions(); // the fields follow them

private:
    struct Option {
        int X_I = 0, type = 0;
        QString value;
    };
    using Options = std::map<std::pair<QString, QString>, Option>; // by section and key, in small letters

    Options readOptions();
    std::optional<Option> findOption(const QString &Section, const QString &Ident);

    KeptRows<Options> options{*PolaInitT, [this] { return readOptions(); }};
    std::shared_ptr<const Options> optionsOfFields; // as they took them
};
