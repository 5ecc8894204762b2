#pragma once

#include "platform/ado/ado_dataset.h"
#include "platform/dataset/data_source.h"
#include "platform/dataset/param.h"

// The rows of an SQL text. Parameters are written ":Name"; a colon inside quotes, brackets or a comment is
// none.
class TADOQuery : public TADODataSet {
public:
    explicit TADOQuery(TComponent *owner = nullptr) : TADODataSet(owner) {}
    ~TADOQuery() override;

    const QString &SQL() const { return sql; }
    // Closes the query. Parameters follow the text; those that stay keep their type and value.
    void SetSQL(const QString &text);

    // A placeholder takes the parameter of its name, else the one at its position: to use parameters of own
    // names with ":0", ":1", set the text first, then Clear and create them.
    TParams Parameters;

    // Runs the text without opening it; gives the rows affected. Output parameters get their values.
    int ExecSQL();
    int RowsAffected() const { return rowsAffected; }

    // The master: each parameter named like one of its fields takes that field's value at open, and the query
    // is read again whenever the master's row changes.
    TDataSource *DataSource() const { return dataSource; }
    void SetDataSource(TDataSource *source);

protected:
    std::unique_ptr<ado::Recordset> readRows() override;

private:
    QString sql;
    int rowsAffected = -1;
    ComponentPointer<TDataSource> dataSource;
};
