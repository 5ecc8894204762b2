#pragma once

#include "platform/ado/ado_dataset.h"
#include "platform/ado/query_text.h"
#include "platform/dataset/data_source.h"
#include "platform/dataset/param.h"

// The rows of an SQL text. Parameters are written ":Name"; a colon inside quotes, brackets or a comment is
// none. Without a connection and a text it is a table in memory.
class TADOQuery : public TADODataSet {
public:
    explicit TADOQuery(TComponent *owner = nullptr) : TADODataSet(owner), master(*this) {}
    ~TADOQuery() override;

    const QString &SQL() const { return sql; }
    // Closes the query. The parameters become those of the text; one that was there keeps its type and value.
    void SetSQL(const QString &text);

    // A place in the text takes the parameter of its name. Without one, ":0" takes the first parameter, ":1"
    // the second: to give them names of their own, set the text first, then Clear and create them.
    TParams Parameters;

    // Runs the text without opening it; gives the rows affected, -1 when the server didn't count. Output
    // parameters get their values.
    int ExecSQL();
    int RowsAffected() const { return rowsAffected; }

    // The master: each parameter named like one of its fields takes that field's value at open, and the query
    // is read again whenever another master row is current or the master was read again.
    TDataSource *DataSource() const { return master.DataSource(); }
    void SetDataSource(TDataSource *source) { master.SetDataSource(source); }

protected:
    std::unique_ptr<ado::Recordset> readRows() override;
    std::unique_ptr<ado::Recordset> readRowsBy(const QString &otherText); // with the same parameters
    // The parameters hold the master's values: other ones, or the same after the master was read again.
    virtual void followMaster(bool /*otherValues*/) { Requery(); }
    bool keepsParameters = false;                  // a read doesn't take the master's values anew
    std::vector<ado::Parameter> parameterValues(); // as the server would get them now, place by place

private:
    class MasterLink : public TDataLink {
    public:
        explicit MasterLink(TADOQuery &detail) : detail(detail) {}
        bool takeValues(); // into the parameters; true when one changed

    private:
        void DataChanged(TDataChange Change, TField *Field) override;
        void CheckBrowseMode() override;

        TADOQuery &detail;
    };

    std::vector<ado::Result> execute(ado::ExecuteOptions options);
    TParam &parameterAt(const QString &name);
    void defineFields(const ado::Columns &columns);

    QString sql;
    ado::QueryText query; // of sql
    int rowsAffected = -1;
    MasterLink master;
};
