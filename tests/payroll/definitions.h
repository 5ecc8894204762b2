#pragma once

#include "foundation/sql_helpers.h"
#include "modules/session.h"
#include "payroll/pay_component_module.h"
#include "platform/system/finally.h"

// A session for the tables of pay definitions.
class PayDefinitions : public Session {
protected:
    // Posts a new row with these values, in their order, and gives its key.
    static int add(RADOTable *table, const SqlParameters &values) {
        table->Reopen();
        table->Append();
        return store(table, values);
    }
    static void change(RADOTable *table, const SqlParameters &values) {
        table->Edit();
        store(table, values);
    }
    static int addComponent(const QString &name, int kind, SqlParameters further = {}) {
        further.insert(further.begin(), {{QStringLiteral("Nazwa"), name}, {QStringLiteral("Kod_RSK"), kind}});
        return add(MmDM->SkladnikT, further);
    }

    // The rows of a query on the common database: "a|b; c|d".
    static QString stored(const QString &select) {
        QStringList rows;
        for (const auto result = ParseSQL(select, true, 60); !result->Eof(); result->Next()) {
            QStringList values;
            for (const TField *field : result->Fields())
                values += field->DataType() == TFieldType::Boolean ? QString::number(field->AsBoolean())
                                                                   : field->AsString();
            rows += values.join(u'|');
        }
        return rows.join(u"; ");
    }
    // As another program would: only the counter tells of it.
    static void changeElsewhere(const QString &table, const QString &statement) {
        TADOConnection other;
        other.ConnectionString = MainVar::mainBinConnection->ConnectionString;
        other.Execute(statement);
        other.Execute(
            QStringLiteral("UPDATE REFS SET X_LASTREF=X_LASTREF+1 WHERE X_TABLENAME='%1'").arg(table));
    }

    // What the user is told when the action is refused: the error, or the report before a silent abort.
    static QString refusal(const std::function<void()> &action) {
        MainVar::mainLastError.clear();
        try {
            action();
        } catch (const AbortException &) {
            return MainVar::mainLastError;
        } catch (const Exception &error) {
            return error.message();
        }
        return QStringLiteral("not refused");
    }

private:
    static int store(RADOTable *table, const SqlParameters &values) {
        const Finally giveUp([table] { table->Cancel(); });
        for (const auto &[name, value] : values)
            table->FieldByName(name).SetValue(value);
        table->Post();
        return (*table)[u"X_I"].AsInteger();
    }
};
