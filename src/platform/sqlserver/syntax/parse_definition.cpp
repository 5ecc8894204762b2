// CREATE, ALTER and DROP; what concerns tables and indexes is read in parse_table.cpp.
#include "platform/sqlserver/errors.h"
#include "platform/sqlserver/syntax/grammar.h"

using namespace Qt::StringLiterals;

namespace sqlserver::syntax {

namespace {

// Only the last statement counts, looked up through nested blocks. An IF with a RETURN in each
// branch does not pass. The list must not be empty, since back() is called on it.
bool endsWithReturn(const Statements &statements) {
    const Block *block = statements.back()->as<Block>();
    return block ? endsWithReturn(block->statements) : statements.back()->as<Return>() != nullptr;
}

} // namespace

Statement::Node Grammar::create() {
    if (accept("TABLE"))
        return createTable();
    if (seesAny({"UNIQUE", "CLUSTERED", "NONCLUSTERED", "INDEX"}))
        return createIndex();
    if (accept("DATABASE"))
        return CreateDatabase{.name = name(), .collation = accept("COLLATE") ? name() : QString()};
    // Whatever is none of the above goes to module(), which reports words it does not know.
    return module(false);
}

Statement::Node Grammar::alter() {
    if (accept("TABLE"))
        return alterTable();
    if (accept("DATABASE"))
        return alterDatabase();
    return module(true);
}

Statement::Node Grammar::drop() {
    static constexpr std::pair<std::string_view, ObjectKind> kinds[] = {
        {"TABLE", ObjectKind::Table},         {"VIEW", ObjectKind::View},
        {"PROCEDURE", ObjectKind::Procedure}, {"PROC", ObjectKind::Procedure},
        {"FUNCTION", ObjectKind::Function},   {"DATABASE", ObjectKind::Database},
    };
    if (accept("INDEX"))
        return dropIndex();
    for (const auto &[word, kind] : kinds) {
        if (!accept(word))
            continue;
        // One IF EXISTS stands in front of the whole list and holds for each name in it.
        const bool ifExists = accept("IF", "EXISTS");
        return Drop{kind, listOf(&Grammar::objectName), ifExists};
    }
    unexpected();
}

AlterDatabase Grammar::alterDatabase() {
    AlterDatabase node{name()};
    expect("SET");
    node.option = optionName();
    // The sign is optional, so "SET RECOVERY SIMPLE" is read as well as the form with "=".
    accept("=");
    // The value is kept in capitals, so "full" and "FULL" give the same node. An option with no
    // value leaves it unset.
    if (seesAny({"ON", "OFF", "FULL"}) || sees(Token::Kind::Word) || sees(Token::Kind::Number))
        node.value = take().content().toUpper();
    if (accept("WITH", "ROLLBACK")) {
        expect("IMMEDIATE");
        node.rollbackOthers = true;
    }
    // NO_WAIT is read and dropped; the node keeps no trace of it.
    accept("WITH", "NO_WAIT");
    return node;
}

// A view, procedure or function: it is the whole batch.
Statement::Node Grammar::module(bool alter) {
    if (sees("TRIGGER"))
        unsupported("triggers");
    if (!seesAny({"VIEW", "PROC", "PROCEDURE", "FUNCTION"}))
        unexpected();
    // The count already includes this statement, so more than one means that something stands
    // before it in the batch.
    if (statementsBegun > 1)
        fail(Error::BatchMustBeginWith, {(alter ? u"ALTER "_s : u"CREATE "_s) + nearestText().toUpper()});

    // Must be worked out before the kind of module is taken, while here() still points at it.
    // "ALTER VIEW v AS ..." is kept as "CREATE VIEW v AS ...", so a definition reads the same
    // whichever statement stored it.
    const QString definition = alter ? u"CREATE "_s + text.sliced(here()).toString() : text.toString();
    // The common end of all three kinds. Its argument is evaluated first, so the module has been
    // read in full when this looks for leftover text.
    const auto finished = [&](auto node) -> Statement::Node {
        skipSemicolons();
        if (!atEnd())
            unexpected();
        node.alter = alter;
        node.definition = definition;
        return node;
    };
    if (accept("VIEW"))
        return finished(view());
    if (accept("FUNCTION"))
        return finished(function());
    // Only PROC or PROCEDURE can be left after the checks above.
    take();
    return finished(procedure());
}

CreateView Grammar::view() {
    body = Body::Procedure; // no "?" in what is stored
    CreateView node{objectName()};
    if (sees("("))
        node.columnNames = bracketedListOf(&Grammar::plainName);
    skipModuleOptions();
    expect("AS");
    // As a subquery, the view may have ORDER BY only together with TOP.
    node.query = subquery();
    return node;
}

CreateProcedure Grammar::procedure() {
    body = Body::Procedure;
    CreateProcedure node{objectName()};
    // The brackets around the parameters are optional, but once opened they must be closed.
    const bool inBrackets = accept("(");
    if (sees(Token::Kind::Variable))
        node.parameters = listOf(&Grammar::routineParameter);
    if (inBrackets)
        expect(")");
    skipModuleOptions();
    expect("AS");
    node.body = statementsUntilEnd();
    return node;
}

CreateFunction Grammar::function() {
    // Set before the parameters and statements are read, since their methods consult it: OUTPUT is
    // then not taken, a FETCH needs INTO, and "?" is refused.
    body = Body::Function;
    CreateFunction node{objectName()};
    if (!accept("(", ")"))
        node.parameters = bracketedListOf(&Grammar::routineParameter);
    expect("RETURNS");
    if (sees("TABLE") || sees(Token::Kind::Variable))
        unsupported("functions that return a table");
    node.returns = type();
    skipModuleOptions();
    accept("AS");
    expect("BEGIN");
    node.body = statementsOfBlock();
    if (!endsWithReturn(node.body))
        fail(Error::FunctionMustReturn);
    return node;
}

RoutineParameter Grammar::routineParameter() {
    RoutineParameter node{variable()};
    accept("AS");
    node.type = type();
    if (accept("="))
        node.defaultValue = argumentValue();
    // In a function the word OUTPUT is left unread, so it fails at the next thing expected.
    node.output = body == Body::Procedure && acceptAny({"OUTPUT", "OUT"});
    return node;
}

// The options are checked against the known words but not put into the node; they survive only in
// the text of the definition.
void Grammar::skipModuleOptions() {
    if (!accept("WITH"))
        return;
    do
        if (!acceptAny({"ENCRYPTION", "SCHEMABINDING", "RECOMPILE", "VIEW_METADATA"}))
            unexpected();
    while (accept(","));
}

} // namespace sqlserver::syntax
