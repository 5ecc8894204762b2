// DECLARE, SET, and EXEC, which hands variables on.
#include "platform/sqlserver/errors.h"
#include "platform/sqlserver/syntax/grammar.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace sqlserver::syntax {

using Kind = Token::Kind;

// Cursor names have no @, so a plain name behind DECLARE means a cursor and anything else a list
// of variables.
Statement::Node Grammar::declare() {
    if (seesName())
        return declareCursor();
    return Declare{listOf(&Grammar::declaredVariable)};
}

Declare::Variable Grammar::declaredVariable() {
    Declare::Variable node{variable()};
    accept("AS");
    node.type = type();
    if (accept("="))
        node.value = value();
    return node;
}

Statement::Node Grammar::set() {
    if (sees(Kind::Variable)) {
        const int first = here();
        const QString target = variable();
        return SetVariable{target, assignedValue(first, VariableName{target})};
    }
    // Variables have been dealt with above, so in a function every other SET is refused,
    // IDENTITY_INSERT included.
    if (body == Body::Function)
        fail(Error::SideEffectInFunction, {u"SET OPTION"_s});
    if (!accept("IDENTITY_INSERT"))
        return setOption();
    SetIdentityInsert node{.table = objectName(), .on = accept("ON")};
    if (!node.on)
        expect("OFF");
    return node;
}

QString Grammar::optionName() {
    if (!sees(Kind::Word) && !seesAny({"ROWCOUNT", "TEXTSIZE"}))
        unexpected();
    // Upper case lets setOption() find QUOTED_IDENTIFIER however it was written.
    return take().content().toUpper();
}

SetOption Grammar::setOption() {
    if (acceptAny({"TRAN", "TRANSACTION"})) {
        expect("ISOLATION");
        expect("LEVEL");
        const int first = here();
        // Each pair is taken whole or not at all, so READ UNCOMMITTED can still be tried after
        // READ COMMITTED has failed.
        if (!accept("READ", "COMMITTED") && !accept("READ", "UNCOMMITTED") && !accept("REPEATABLE", "READ") &&
            !acceptAny({"SERIALIZABLE", "SNAPSHOT"}))
            unexpected();
        // Line breaks and repeated spaces between the words shrink to one space; the case stays as
        // written.
        return {{u"TRANSACTION ISOLATION LEVEL"_s}, since(first).in(text).toString().simplified()};
    }

    SetOption node{listOf(&Grammar::optionName)};
    if (seesAny({"ON", "OFF"}))
        node.value = take().content().toUpper();
    else if (seesName() || seesText() || sees(Kind::Variable))
        node.value = take().content();
    else
        node.value = QString::number(wholeNumber());
    // Takes effect while reading: the tokens exist already, but seesName() and seesText() ask this
    // flag each time, so "x" changes its meaning from here on. It goes by place in the text, even
    // within an IF branch that never runs.
    if (std::ranges::count(node.names, u"QUOTED_IDENTIFIER"_s) > 0)
        quotedIdentifiers = node.value == u"ON";
    return node;
}

Statement::Node Grammar::execute() {
    if (accept("(")) {
        ExecuteText node{value()};
        expect(")");
        return node;
    }
    Execute node;
    if (sees(Kind::Variable)) {
        // A variable in front is accepted only as the receiver of the result, as in EXEC @r = p.
        if (!peek(1).is("="))
            unsupported("the name of a procedure in a variable");
        node.resultVariable = variable();
        take();
    }
    node.procedure = objectName();
    // Without one of these beginnings the call has no arguments, and the token belongs to whatever
    // follows.
    if (seesLiteral() || seesName() || sees(Kind::Variable) || seesAny({"?", "-", "+", "DEFAULT"}))
        node.arguments = listOf(&Grammar::argument);
    accept("WITH", "RECOMPILE");
    return node;
}

Execute::Argument Grammar::argument() {
    Execute::Argument node;
    if (sees(Kind::Variable) && peek(1).is("=")) {
        node.name = take().content(); // the procedure's, none of this text
        take();
    }
    node.value = argumentValue();
    // OUTPUT needs something that can receive a value. Behind a constant the word stays untaken.
    const bool takesValue = node.value->as<VariableName>() || node.value->as<ParameterMarker>();
    node.output = takesValue && acceptAny({"OUTPUT", "OUT"});
    return node;
}

// No expression: a constant, a variable, or a bare word, which counts as a text.
ExpressionPtr Grammar::argumentValue() {
    const int first = here();
    if (seesName()) {
        const QString word = name();
        // The type gets the length of the word, so abc becomes an NVarChar of size 3.
        return expressionSince(first, Literal{{ado::Type::NVarChar, int(word.size())}, word});
    }
    if (sees("DEFAULT"))
        return valueOrDefault();
    if (!seesLiteral() && !sees(Kind::Variable) && !seesAny({"?", "-", "+"}))
        unexpected();
    return unary();
}

} // namespace sqlserver::syntax
