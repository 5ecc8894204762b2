/*
 * Reads dotted names, variables and types. The parts of a name are collected first and then filled
 * up in front to a fixed count, so that each part has its own place and one left out is an empty
 * string.
 */
#include "platform/sqlserver/catalog/type_facts.h"
#include "platform/sqlserver/errors.h"
#include "platform/sqlserver/syntax/grammar.h"

using namespace Qt::StringLiterals;

namespace sqlserver::syntax {

namespace {

// Fills up in front with the parts that were left out.
void padTo(std::vector<QString> &parts, size_t count) {
    if (parts.size() > count)
        fail(Error::TooManyPrefixes,
             {QStringList(parts.begin(), parts.end()).join(u'.'), QString::number(count - 1)});
    // "dbo.t" with a count of 3 becomes "", "dbo", "t". The check above keeps the unsigned
    // difference from wrapping.
    parts.insert(parts.begin(), count - parts.size(), QString());
}

} // namespace

// Stops before ".*".
std::vector<QString> Grammar::nameParts() {
    std::vector<QString> parts{name()};
    while (sees(".") && !peek(1).is("*")) {
        take();
        // A second dot right after the first means a part was left out: "db..t" gives "db", "" and
        // "t".
        parts.push_back(sees(".") && !peek(1).is("*") ? QString() : name());
    }
    return parts;
}

ObjectName Grammar::objectName() { return objectNameOf(nameParts()); }

ObjectName Grammar::objectNameOf(std::vector<QString> parts) const {
    padTo(parts, 3);
    return {parts[0], parts[1], parts[2]};
}

ColumnName Grammar::columnNameOf(std::vector<QString> parts) const {
    padTo(parts, 4);
    return {parts[0], parts[1], parts[2], parts[3]};
}

// Each use is also noted in variables, repeated ones again.
QString Grammar::variable() { return variables.emplace_back(expect(Token::Kind::Variable)); }

SqlType Grammar::type(int defaultSize) {
    constexpr qint64 largestSize = 8000;
    const auto size = [this](qint64 least) {
        const qint64 number = wholeNumber();
        if (number < least || number > largestSize)
            fail(Error::SyntaxNear, {QString::number(number)});
        return int(number);
    };

    if (sees("TABLE") || sees("CURSOR"))
        unsupported("tables and cursors as values");
    QString typeName = accept("DOUBLE", "PRECISION") ? u"float"_s : name();
    if (accept("VARYING"))
        typeName = typeName.compare(u"binary", Qt::CaseInsensitive) == 0 ? u"varbinary"_s : u"varchar"_s;
    int length = 0, scale = 0;
    // A bracket that opens a query is no length and stays unread.
    if (sees("(") && !seesQuery(1)) {
        take();
        // -1 stands for MAX and 0 for no length given; declaredType() gets both as they are.
        length = accept("MAX") ? -1 : size(1);
        if (accept(","))
            scale = size(0);
        expect(")");
    }
    return declaredType(typeName, length, scale, defaultSize);
}

} // namespace sqlserver::syntax
