// Triggers that users defined for the table (USERTRIGGERS): SQL that runs, tells something or refuses at a
// moment of the edit. The open notes the moments at which one waits. Its text is read when it runs, so a
// trigger that keeps everybody from working can be mended without a restart.

#include "foundation/lib_text.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/sql_dialect.h"
#include "foundation/window_message_numbers.h"
#include "platform/system/finally.h"
#include "tables/rado_edit_support.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_statements.h"
#include "tables/transaction.h"
#include "tables/user_defined/kept_definitions.h"
#include "tables/user_defined/trigger_text.h"
#include "tables/user_defined/user_questions.h"

#include <QScopedValueRollback>

using namespace MainVar;
using namespace Qt::StringLiterals;
using namespace rado;

namespace {

enum class Type { action = 0, question = 1, information = 2, warning = 3, error = 4 }; // as stored

// "doedit" and "dopost" may start the trigger in which they stand.
constexpr int deepestNesting = 16;

struct UserTrigger {
    int order;
    Type type;
    QString condition, definition, message;
};

// What a trigger of the type "error" says. It alone stops whoever called the triggers.
class Refusal : public Exception {
    using Exception::Exception;
};

constexpr quint32 bitOf(int moment) { return moment >= 0 && moment < 32 ? 1u << moment : 0; }

std::vector<UserTrigger> readTriggers(const QString &outwardName, int moment) {
    std::vector<UserTrigger> triggers;
    const auto rows =
        selectRows(commonDatabase,
                   u"SELECT * FROM USERTRIGGERS "
                   u"WHERE [TABLENAME]=:Name AND [ACTIVE]=True AND [TRIGGER]=:Moment ORDER BY [X_I]"_s,
                   {{u"Name"_s, outwardName.toUpper()}, {u"Moment"_s, moment}});
    for (const TDataSet &row : rows)
        triggers.push_back({.order = valueIn(row, u"X_J").toInt(),
                            .type = Type(valueIn(row, u"TYPE").toInt()),
                            .condition = valueIn(row, u"CONDITION").toString(),
                            .definition = valueIn(row, u"DEF").toString(),
                            .message = valueIn(row, u"KOMUNIKAT").toString()});
    std::ranges::stable_sort(triggers, {}, &UserTrigger::order);
    return triggers;
}

// Without a company its rows can't be asked.
bool asksCommonDatabase() { return mainFirmaIde == 0; }

bool holds(RADOTable &table, const QString &condition) {
    try {
        return userConditionHolds(table, condition, asksCommonDatabase());
    } catch (const Exception &) {
        return false;
    }
}

void assignAnswer(RADOTable &table, const ComponentPointer<TField> &target, const QString &statement) {
    try {
        const auto value = findValue(WhichDatabase(asksCommonDatabase()), table.ParseUserObject(statement));
        if (value && target)
            storeUserValue(*target, *value);
    } catch (const Exception &) {
    }
}

void execute(RADOTable &table, const QString &statement) {
    try {
        if (const QString sql = table.ParseUserObject(statement); !sql.trimmed().isEmpty())
            changeRows(sql);
    } catch (const Exception &) {
    }
}

// Their rows were written past them. A closed one reads afresh anyway, and an edit is not to be lost.
void refresh(const QStringList &tables) {
    for (const QString &name : tables) {
        std::vector<ComponentPointer<RADOTable>> components;
        for (RADOTable *each : RADOTable::all())
            if (!each->TableName.isEmpty() && Lib::PLUpperCase(each->TableName) == Lib::PLUpperCase(name))
                components.emplace_back(each);
        const auto counted = std::ranges::find(components, false, &RADOTable::NoRefs);
        if (counted != components.end())
            (*counted)->SetRef(true); // they share one counter
        for (const auto &table : components)
            if (table && table->State() == TDataSetState::Browse) {
                table->_Requery(false, true, true);
                table->_DoAfterScroll();
            }
    }
}

// One statement of a trigger that runs for a table.
class Step {
public:
    Step(RADOTable &table, const UserTrigger &trigger, const QString &statement)
        : table(table), trigger(trigger), statement(statement), scrolls(GetOnScroll(this->statement)),
          cancels(GetOnCancel(this->statement)), fields(GetOnChangeFields(this->statement)),
          edited(GetOnEdit(this->statement)), posted(GetOnPost(this->statement)) {}

    bool concerns(const QString &fieldName) const {
        return fields.isEmpty() || fields.contains(u'{' + fieldName + u'}', Qt::CaseInsensitive);
    }

    // False when the user said no: nothing further runs at this moment.
    bool run(int moment) {
        const QString written = statement; // values put in later may hold any word
        const ComponentPointer<TField> target = table.GetFieldToSet(statement);
        if (trigger.type > Type::question) {
            if (holds(table, statement) && !trigger.message.isEmpty())
                tell(message());
            return true;
        }
        if (trigger.type == Type::question && table.Confirm(message() + u'?', buttonsYesNo) != answerYes)
            return false;
        if (target) {
            assignAnswer(table, target, statement);
        } else {
            execute(table, statement);
            if (moment == afterPostTrigger || moment == afterDeleteTrigger || moment == postDoneTrigger)
                refresh(changedTables(written));
        }
        follow();
        return true;
    }

private:
    QString message() const {
        return RADOTable::RemoveSpecChar(table.ParseUserObject(trigger.message, true));
    }

    void tell(const QString &text) {
        if (trigger.type == Type::information)
            return table.InfoMsg(text, {});
        if (trigger.type == Type::warning)
            return table.WarningMsg(text, {});
        if (trigger.type != Type::error)
            return;
        if (cancels && table.Editing())
            afterAllOrNothing(table, [](RADOTable &refused) {
                const QScopedValueRollback unasked(refused._BeforeCancelConfirmation, false);
                refused.Cancel();
            });
        throw Refusal(text);
    }

    void follow() {
        if (scrolls)
            table._DoAfterScroll();
        const QString reported = mainLastError;
        try {
            if (RADOTable *other = edited.isEmpty() ? nullptr : RADOTable::FindTableByName(edited))
                other->Edit();
            if (RADOTable *other = posted.isEmpty() ? nullptr : RADOTable::FindTableByName(posted);
                other && other->Editing())
                other->Post();
        } catch (const Refusal &) {
            throw;
        } catch (const Exception &) {
            // That table is closed, or somebody else edits its row: no reason to refuse this one.
            mainLastError = reported;
        }
    }

    RADOTable &table;
    const UserTrigger &trigger;
    QString statement;
    const bool scrolls, cancels;
    const QString fields, edited, posted;
};

} // namespace

void RADOTable::CheckUserTriggers() {
    if (NoAdvancedFields || !sqlDialect().can.userDefinitions || _OutTableName.isEmpty() ||
        isLookupOrTemporary())
        return;
    static KeptDefinitions<DefinedMoments> defined(true, u"USERTRIGGERS"_s, [] {
        return readDefinedMoments(true, {u"USERTRIGGERS"_s, u"TABLENAME"_s, u"ACTIVE"_s, u"TRIGGER"_s});
    });
    IlUT = 0;
    triggerMoments = 0;
    try {
        for (const int moment : defined.get().value(Lib::PLUpperCase(_OutTableName))) {
            ++IlUT;
            triggerMoments |= bitOf(moment);
        }
    } catch (const Exception &) {
        // A table must open also when nobody can say what triggers it has.
    }
}

void RADOTable::DoUserTriggers(int Trigger, const QString &TriggerFieldName) {
    static int nested = 0;
    const bool forWindow = Trigger == afterScrollTrigger;
    if (IlUT == 0 || !(triggerMoments & bitOf(Trigger)) || (forWindow && _LFormHandle == 0) ||
        nested == deepestNesting)
        return;
    const QScopedValueRollback deeper(nested, nested + 1);
    // A rule can't fill the field that a person forgot: refused, its row would be missing.
    const bool refuses = !ChangedByRule || Trigger == fieldChangeTrigger;
    for (const UserTrigger &trigger : readTriggers(_OutTableName, Trigger)) {
        if (trigger.type == Type::error && !refuses)
            continue;
        if (!trigger.condition.isEmpty() && !holds(*this, trigger.condition))
            continue;
        for (const QString &statement : triggerStatements(trigger.definition)) {
            if (forWindow) {
                TrgAfterScrollStr = statement;
                SendMessage(_LFormHandle, scrollStatementMessage);
                continue;
            }
            Step step(*this, trigger, statement);
            if ((Trigger != fieldChangeTrigger || step.concerns(TriggerFieldName)) && !step.run(Trigger))
                return;
        }
    }
}
