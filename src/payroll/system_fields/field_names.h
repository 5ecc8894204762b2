#pragma once

#include "payroll/kept_rows.h"
#include "payroll/pay_definition_components.h"

// POLASYS: a row for each system field, with the name, the place and the formula that the firm gave it.
class FieldNames : public virtual PayDefinitionComponents {
public:
    FieldNames();
    ~FieldNames() override;

    // Of CreateObjects: the table gets the rows that it lacks, and the fields their formulas.
    void joinFieldsWithTheirTable();

    // What Link_SYS of a component offers: "<brak>", then the fields in the order of their names.
    QStringList SYS_Lista;
    std::vector<int> SYS_Values;
    QString nameOfField(int id) const; // as in that list

protected:
    void lookForChangedFormulas(); // the fields follow them

private:
    struct StoredField {
        int id = 0, number = 0;
        QString name, formula;
    };
    using StoredFields = std::vector<StoredField>; // in the order of their names

    void PolaSysTBeforeOpen();
    void PolaSysTBeforePost();
    void PolaSysTAfterPost();
    void PolaSysTAfterCancel();
    void rebuildFieldTable();
    StoredFields readStoredFields();
    void readFieldTable();

    KeptRows<StoredFields> storedFields{*PolaSysT, [this] { return readStoredFields(); }};
    std::shared_ptr<const StoredFields> rowsOfFields; // as they took them
};
