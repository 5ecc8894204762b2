/*
 * Reads a batch by recursive descent into a list of statement nodes. Each statement passes through
 * statement(), which guards the nesting, counts it and notes its place in the text, while
 * statementNode() picks a reader by the leading word. Blocks, IF and WHILE call statement() again,
 * so nested text becomes nested calls. The count of open loops, the count of statements begun and
 * the kind of body being read decide what is allowed at a given place.
 */
#include "platform/sqlserver/errors.h"
#include "platform/sqlserver/syntax/grammar.h"

using namespace Qt::StringLiterals;

namespace sqlserver::syntax {

Statements Grammar::batch() { return statementsUntilEnd(); }

Statements Grammar::statementsUntilEnd() {
    Statements statements;
    skipSemicolons();
    while (!atEnd())
        statements.push_back(statement());
    return statements;
}

// What stands behind BEGIN, with its END.
Statements Grammar::statementsOfBlock() {
    Statements statements;
    skipSemicolons();
    // A block needs at least one statement: in BEGIN END, the word END reaches statement() and is
    // refused. A missing END fails there too, at the end of the text.
    do
        statements.push_back(statement());
    while (!accept("END"));
    return statements;
}

void Grammar::skipSemicolons() {
    while (accept(";")) {
    }
}

StatementPtr Grammar::statement() {
    const Level level(*this);
    const int first = here();
    ++statementsBegun;
    std::unique_ptr<Statement> node(new Statement{.node = statementNode()});
    // Taken before the semicolons are skipped, so the range ends with the statement's own last
    // token.
    node->source = since(first);
    skipSemicolons();
    return node;
}

Statement::Node Grammar::statementNode() {
    struct Rule {
        std::string_view word;
        Statement::Node (Grammar::*read)();
        bool sideEffect = false; // not allowed in a function
    };
    // New statement: a node in ast.h and a row here.
    static constexpr Rule rules[] = {
        {"SET", &Grammar::set},
        {"IF", &Grammar::ifElse},
        {"BEGIN", &Grammar::begin},
        {"DECLARE", &Grammar::declare},
        {"INSERT", &Grammar::insert, true},
        {"UPDATE", &Grammar::update, true},
        {"DELETE", &Grammar::deleteRows, true},
        {"EXEC", &Grammar::execute, true},
        {"EXECUTE", &Grammar::execute, true},
        {"WHILE", &Grammar::whileLoop},
        {"BREAK", &Grammar::breakLoop},
        {"CONTINUE", &Grammar::continueLoop},
        {"RETURN", &Grammar::returnFrom},
        {"OPEN", &Grammar::open},
        {"FETCH", &Grammar::fetch},
        {"CLOSE", &Grammar::close},
        {"DEALLOCATE", &Grammar::deallocate},
        {"COMMIT", &Grammar::commit, true},
        {"ROLLBACK", &Grammar::rollback, true},
        {"PRINT", &Grammar::print, true},
        {"RAISERROR", &Grammar::raiseError, true},
        {"CREATE", &Grammar::create, true},
        {"ALTER", &Grammar::alter, true},
        {"DROP", &Grammar::drop, true},
        {"TRUNCATE", &Grammar::truncate, true},
        {"USE", &Grammar::use, true},
        {"DBCC", &Grammar::dbcc, true},
    };

    if (seesAny({"SELECT", "("}))
        return selectStatement();
    for (const Rule &rule : rules) {
        if (!sees(rule.word))
            continue;
        // Checked before take(), while nearestText() still gives the statement's own word. SET and
        // BEGIN carry no mark in the table because some of their forms are allowed in a function;
        // their readers check the others.
        if (rule.sideEffect && body == Body::Function)
            fail(Error::SideEffectInFunction, {nearestText().toUpper()});
        take();
        return (this->*rule.read)();
    }
    // Stands before the EXEC shortcut, so that none of these words is taken for a procedure's
    // name.
    if (seesAny({"WITH", "MERGE", "GOTO", "SAVE", "WAITFOR", "GRANT", "DENY", "REVOKE", "BACKUP", "RESTORE"}))
        unsupported("this statement");
    if (statementsBegun == 1 && seesName()) // the first statement of a batch may leave EXEC out
        return execute();
    unexpected();
}

Statement::Node Grammar::begin() {
    if (sees("TRY"))
        unsupported("TRY and CATCH");
    if (!acceptAny({"TRAN", "TRANSACTION"}))
        return Block{statementsOfBlock()};
    if (body == Body::Function)
        fail(Error::SideEffectInFunction, {u"BEGIN TRANSACTION"_s});
    skipTransactionName();
    return BeginTransaction{};
}

Statement::Node Grammar::commit() {
    if (!accept("WORK") && acceptAny({"TRAN", "TRANSACTION"}))
        skipTransactionName();
    return CommitTransaction{};
}

Statement::Node Grammar::rollback() {
    if (!accept("WORK") && acceptAny({"TRAN", "TRANSACTION"}))
        skipTransactionName();
    return RollbackTransaction{};
}

// Without save points a name means nothing.
void Grammar::skipTransactionName() {
    if (seesName() || sees(Token::Kind::Variable))
        take();
}

// Initializers in braces run from left to right, which keeps condition, branch and ELSE in the
// order of the text. An ELSE goes to the innermost IF, since that one asks for it first.
Statement::Node Grammar::ifElse() {
    return If{
        .condition = condition(), .then = statement(), .otherwise = accept("ELSE") ? statement() : nullptr};
}

Statement::Node Grammar::whileLoop() {
    // Counted rather than flagged: after an inner loop ends, BREAK must still be allowed in the
    // outer one.
    ++loops;
    While node{.condition = condition(), .body = statement()};
    --loops;
    return node;
}

Statement::Node Grammar::breakLoop() {
    if (loops == 0)
        fail(Error::BreakOutsideLoop);
    return Break{};
}

Statement::Node Grammar::continueLoop() {
    if (loops == 0)
        fail(Error::ContinueOutsideLoop);
    return Continue{};
}

Statement::Node Grammar::returnFrom() {
    // A function goes on to value() in any case, so a bare RETURN fails there. Elsewhere the value
    // may be missing, and a plain batch must not have one.
    if (body != Body::Function && !seesValue())
        return Return{};
    if (body == Body::Batch)
        fail(Error::ReturnValueHere);
    return Return{value()};
}

Statement::Node Grammar::print() { return Print{value()}; }

Statement::Node Grammar::raiseError() {
    RaiseError node;
    // Message, severity and state are required. The options behind WITH are checked but not kept
    // in the node.
    expect("(");
    node.message = value();
    expect(",");
    node.severity = value();
    expect(",");
    node.state = value();
    if (accept(","))
        node.arguments = listOf(&Grammar::value);
    expect(")");
    if (accept("WITH")) {
        do
            if (!acceptAny({"NOWAIT", "LOG", "SETERROR"}))
                unexpected();
        while (accept(","));
    }
    return node;
}

Statement::Node Grammar::use() { return UseDatabase{name()}; }

Statement::Node Grammar::dbcc() {
    if (!accept("USEROPTIONS"))
        unsupported("this DBCC command");
    accept("WITH", "NO_INFOMSGS");
    return DbccUserOptions{};
}

} // namespace sqlserver::syntax
