/*
 * Builds a Routine from a parsed script by choosing the body and the parameters and giving each
 * variable a slot. Both constructors end in declareAll(), which declares the parameters first,
 * then walks the statements for DECLAREs, and last checks the names that the script uses. The body
 * and the parameters point into the syntax trees, so the routine holds on to the scripts that own
 * them.
 */
#include "platform/sqlserver/run/routine.h"

#include "platform/sqlserver/run/system_variables.h"

namespace sqlserver {

namespace {

bool definesRoutine(const syntax::Statements &statements) {
    return !statements.empty() && (statements.front()->as<syntax::CreateProcedure>() ||
                                   statements.front()->as<syntax::CreateFunction>());
}

} // namespace

Routine::Routine(ScriptPtr batch, ScriptPtr heading)
    : script(std::move(batch)), body(&script->statements), heading(std::move(heading)) {
    // The constructor's argument of the same name has been moved from and is null here, so the
    // member must be asked.
    if (this->heading)
        parameters = this->heading->statements.front()->as<syntax::CreateProcedure>()->parameters;
    declareAll();
}

Routine::Routine(ScriptPtr definition, QString database, QString name)
    : script(std::move(definition)), database(std::move(database)), name(std::move(name)) {
    if (!definesRoutine(script->statements))
        fail(Error::InvalidObject, {this->name});
    if (const auto *function = script->statements.front()->as<syntax::CreateFunction>()) {
        kind = Kind::Function;
        body = &function->body;
        parameters = function->parameters;
        returns = function->returns;
    } else {
        const auto *procedure = script->statements.front()->as<syntax::CreateProcedure>();
        kind = Kind::Procedure;
        body = &procedure->body;
        parameters = procedure->parameters;
    }
    declareAll();
}

// Names match in any case, so @Total and @TOTAL share a slot. Comparing the sizes first spares
// most of the slower comparisons.
int Routine::slotOf(QStringView variable) const {
    for (size_t slot = 0; slot < variables.size(); ++slot) {
        const QString &known = variables[slot].name;
        if (known.size() == variable.size() && known.compare(variable, Qt::CaseInsensitive) == 0)
            return int(slot);
    }
    return -1;
}

// A variable belongs to the whole routine, whether or not its DECLARE ever runs.
void Routine::declareAll() {
    for (const syntax::RoutineParameter &parameter : parameters)
        declare(parameter.name, parameter.type);
    if (definesRoutine(*body))
        return; // the variables of the text are that routine's
    for (const syntax::StatementPtr &statement : *body)
        declareIn(*statement);
    // This runs after the whole walk and looks at names alone, not at whether a use stands before
    // its DECLARE.
    for (const QString &variable : script->variables)
        if (slotOf(variable) < 0 && findSystemVariable(variable) < 0)
            fail(Error::VariableNotDeclared, {variable});
}

// Blocks, loops and branches open no scope of their own: a DECLARE @a in both the THEN and the
// ELSE part fails as declared twice.
void Routine::declareIn(const syntax::Statement &statement) {
    if (const auto *declaration = statement.as<syntax::Declare>()) {
        for (const syntax::Declare::Variable &variable : declaration->variables)
            declare(variable.name, variable.type);
    } else if (const auto *block = statement.as<syntax::Block>()) {
        for (const syntax::StatementPtr &inner : block->statements)
            declareIn(*inner);
    } else if (const auto *loop = statement.as<syntax::While>()) {
        declareIn(*loop->body);
    } else if (const auto *choice = statement.as<syntax::If>()) {
        declareIn(*choice->then);
        if (choice->otherwise)
            declareIn(*choice->otherwise);
    }
}

// The slot is the index at which the variable lands: after two parameters, the first DECLARE gets
// slot 2. Passing arguments relies on the parameters coming first.
void Routine::declare(const QString &variable, const SqlType &type) {
    if (slotOf(variable) >= 0)
        fail(Error::VariableDeclaredTwice, {variable});
    variables.push_back({variable, type});
}

} // namespace sqlserver
