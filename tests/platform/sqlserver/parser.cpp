/*
 * Feeds T-SQL text to the parser and compares what comes back with a short written form. Sound
 * batches are checked by the shape of their conditions, the type and value of their literals, the
 * number of their statements and the parts of their names. Faulty ones are checked by the number
 * and words of the error. The tests share no state, and two helpers turn a tree or an error into a
 * string that a table of cases can hold.
 */
#include "platform/sqlserver/syntax/parser.h"
#include "platform/system/exception.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;
using namespace sqlserver::syntax;
using ado::Type;

namespace {

// The operators of an expression in full brackets; all else as it was written.
QString shapeOf(const Expression &e, const QString &text) {
    // The operator's enum value is the index into this string, so the two must keep the same
    // order.
    if (const auto *binary = e.as<Binary>())
        return u'(' + shapeOf(*binary->left, text) + u"+-*/%&|^"[int(binary->op)] +
               shapeOf(*binary->right, text) + u')';
    if (const auto *negation = e.as<Not>())
        return u"not("_s + shapeOf(*negation->condition, text) + u')';
    // Whatever the comparison operator is, it shows as "~"; these cases check where it binds, not
    // which one it is.
    if (const auto *comparison = e.as<Comparison>())
        return shapeOf(*comparison->left, text) + u'~' + shapeOf(*comparison->right, text);
    const auto *logical = e.as<Logical>();
    // Anything else is cut from the source text, so "b between 1 and 2" appears in a shape just as
    // it was typed.
    if (!logical)
        return e.source.in(text).toString();
    // A logical node holds a list of terms, not a pair: "(a=1 and b=2) and c=3" gives one and(...)
    // with three terms.
    QStringList terms;
    for (const ExpressionPtr &term : logical->terms)
        terms << shapeOf(*term, text);
    return (logical->op == LogicalOperator::And ? u"and("_s : u"or("_s) + terms.join(u',') + u')';
}

// Gives the number, a blank and the message, or an empty string when the batch parses. Only
// DatabaseError is caught, so an exception of another kind fails the test that calls this.
QString errorOf(const QString &text) {
    try {
        parseBatch(text);
    } catch (const DatabaseError &error) {
        return QString::number(error.nativeCode) + u' ' + error.message();
    }
    return {};
}

// The bitwise operators rank with plus and minus and group from the left, so "a|b&c+1" becomes
// ((a|b)&c)+1, while "*" binds tighter. In conditions "not" comes before "and", and "and" before
// "or". The later rows cover a number that runs straight into a word, "< >" with a blank inside,
// and nested comments.
TEST(Parser, OperatorsBindAsOnTheServer) {
    const std::pair<const char16_t *, const char16_t *> cases[] = {
        {u"a+b*c-d=1", u"((a+(b*c))-d)~1"},
        {u"a|b&c+1=1", u"(((a|b)&c)+1)~1"},
        {u"(a+b)*-c< >((1))", u"((a+b)*-c)~1"},
        {u"a=1 or not b=2 and c=3", u"or(a~1,and(not(b~2),c~3))"},
        {u"((a=1 and b=2) and c=3) and (d=4 or e=5)", u"and(a~1,b~2,c~3,or(d~4,e~5))"},
        {u"a=123and b between 1 and 2and c=1e3", u"and(a~123,b between 1 and 2,c~1e3)"},
        {u"((select 1)+1)=/* a /* b */ */2--c", u"((select 1)+1)~2"},
    };
    for (const auto &[condition, shape] : cases) {
        // The line break before RETURN matters: one case ends in a "--" comment, which would
        // otherwise swallow the RETURN.
        const auto script = parseBatch(u"IF "_s + QString::fromUtf16(condition) + u"\nRETURN"_s);
        EXPECT_EQ(shapeOf(*script->statements[0]->as<If>()->condition, script->text),
                  QString::fromUtf16(shape));
    }
}

// Precision counts digits without leading zeros: 001.50 is numeric(3, 2). An integer literal one
// above the range of int becomes numeric(10, 0). Text sizes count characters after doubled quotes
// are joined, so 'it''s' has 4. An odd number of hex digits is filled up on the left: 0x1FF is the
// two bytes 01 FF.
TEST(Parser, LiteralsHaveTheirTypes) {
    const struct {
        const char16_t *text;
        sqlserver::SqlType type;
        Variant value;
    } cases[] = {
        {u"NULL", {}, {}},
        {u"2147483647", {Type::Int}, 2147483647},
        {u"2147483648", {Type::Numeric, 10, 0}, u"2147483648"},
        {u"001.50", {Type::Numeric, 3, 2}, u"1.50"},
        {u".5", {Type::Numeric, 1, 1}, u"0.5"},
        {u"1.5E-1", {Type::Float}, 0.15},
        {u"$1.5", {Type::Money}, Money::fromTenThousandths(15000)},
        {u"'it''s'", {Type::VarChar, 4}, u"it's"},
        {u"''''", {Type::VarChar, 1}, u"'"},
        {u"n'żółć'", {Type::NVarChar, 4}, u"żółć"},
        {u"0x1FF", {Type::VarBinary, 2}, QByteArray("\x01\xff")},
    };
    for (const auto &row : cases) {
        const ExpressionPtr parsed = parseExpression(QString::fromUtf16(row.text));
        EXPECT_TRUE(parsed->as<Literal>()->type == row.type && parsed->as<Literal>()->value == row.value)
            << QString::fromUtf16(row.text).toStdString();
    }
}

// Only the statements at the top level are counted. The IF with its ELSE branches is one and the
// select after it the second, while a procedure takes the rest of its batch as its body and so
// counts as one. Semicolons and comments alone give none.
TEST(Parser, FindsWhereStatementsEnd) {
    const std::pair<const char16_t *, size_t> cases[] = {
        {u" ;; -- nothing", 0},
        {u"select 1 select DO, LIMIT x from LOG, SERVER s with(nolock) order by DO desc select 3", 3},
        {u"declare @a int, @b as varchar(max) = 'x' set @a += 1 print @a return", 4},
        {u"if 1=1 select 1; else if 2=2 begin select 2 end else select 3 select 4", 2},
        {u"begin tran update t set a=1 commit tran begin transaction x rollback", 5},
        {u"exec p exec @r = b..p 1, -2, 'x', @a = ? output, default exec('a' + @b)", 3},
        {u"insert t (select 1) insert into t (a) values (1), (default) delete t delete a from t a", 4},
        {u"(select 1) union all (select 2 union select 3) order by 1", 1},
        {u"select * from (a left join b on 1=1) join c join d on 1=1 on 2=2, ((select 1 x)) e", 1},
        {u"create table dbo.[T] ([X_I] [int] IDENTITY (1, 1) NOT NULL PRIMARY KEY , b bit NOT NULL DEFAULT "
         u"0, "
         u"c varchar(3) COLLATE database_default NULL,) ON [PRIMARY] create unique index i on t (a desc) "
         u"include(b) alter table t add d int default -1 not null, e text drop index i on t drop index t.i",
         5},
        {u"alter database d set single_user with rollback immediate drop database d", 2},
        {u"declare c cursor local for select 1 open c fetch next from c into @a close c deallocate c", 5},
        {u"create proc p @a int = 1, @@Flag bit output as set nocount on select 1 return", 1},
    };
    for (const auto &[text, count] : cases)
        EXPECT_EQ(parseBatch(QString::fromUtf16(text))->statements.size(), count)
            << QString::fromUtf16(text).toStdString();
}

TEST(Parser, ReadsNamesAliasesAndHints) {
    const auto script =
        parseBatch(uR"(select b.dbo.[T]]1]."c", x = ?, ? 'y', b..t.* from b..t a (updlock holdlock))"_s);
    // The select list has four items: a column with a full name, a parameter named by "x =", a
    // parameter named by a quoted alias, and a star limited to one table.
    const Select &select = script->statements[0]->as<Query>()->selects[0];
    const auto *column = select.items[0].value->as<ColumnName>();
    // Inside brackets "]]" means one "]", so [T]]1] is the name T]1.
    EXPECT_EQ((QStringList{column->database, column->schema, column->table, column->name}.join(u' ')),
              u"b dbo T]1 c"_s);
    EXPECT_EQ(select.items[1].name + select.items[2].name, u"xy"_s);
    EXPECT_EQ(select.items[3].table.database, u"b"_s);
    EXPECT_EQ(script->parameterCount, 2);
    EXPECT_TRUE(select.from[0]->as<NamedTable>()->hints.writeLock);
}

// A case may give only the start of the answer: "102" checks the number alone, a longer text the
// words too.
TEST(Parser, FaultsAreNamedInTheServersWords) {
    const std::pair<const char16_t *, const char16_t *> cases[] = {
        {u"select from t", u"156 Incorrect syntax near the keyword 'from'."},
        {u"select 1 +", u"102 Incorrect syntax near '+'."},
        {u"select a b c", u"102 Incorrect syntax near 'c'."},
        {u"select (1=1)", u"102"},
        {u"select 'a", u"105 Unclosed quotation mark after the character string 'a'."},
        {u"select 1 /* /* */", u"113"},
        {u"select 1 where a order by 1", u"4145"},
        {u"select 1 from (select 1 a order by a) t", u"1033"},
        {u"select @a = 1, 2", u"141"},
        {u"select 1 from a.b.c.d", u"117"},
        {u"select 1 from t with (fast)", u"321"},
        {u"select 1e999", u"168"},
        {u"break", u"135"},
        {u"return 1", u"178"},
        {u"select 1 create view v as select 1 a", u"111"},
        {u"create function f() returns int begin delete t return 1 end", u"443"},
        {u"create function f() returns int begin select 1 return 1 end", u"444"},
        {u"create function f() returns int begin if 1=1 return 1 end", u"455"},
        {u"select 1\nmerge t",
         u"40000 The embedded server does not support this statement (line 2, near 'merge')."},
    };
    // The answer is cut to the length of the expected words before the two are compared.
    for (const auto &[text, words] : cases)
        EXPECT_EQ(errorOf(QString::fromUtf16(text)).left(QStringView(words).size()),
                  QString::fromUtf16(words));
}

// Length and depth are different things here: 20000 additions, list values or OR terms in a row
// must parse, while the same number of nested levels must end in error 191 and not exhaust the
// stack.
TEST(Parser, LongChainsAreReadAndDeepNestsRefused) {
    constexpr int many = 20000;
    EXPECT_EQ(errorOf(u"select 1"_s + u"+1"_s.repeated(many) + u" where a in (0"_s + u",1"_s.repeated(many) +
                      u')' + u" or a=1"_s.repeated(many)),
              QString());
    // Most of these texts lack their closing half, so the depth has to be noticed before the
    // missing end is. A long run of cross joins is refused as well, though it has no brackets.
    for (const QString &nest :
         {u"select "_s + u"("_s.repeated(many), u"select "_s + u"- "_s.repeated(many),
          u"if "_s + u"not "_s.repeated(many), u"begin "_s.repeated(many), u"("_s.repeated(many),
          u"select "_s + u"f("_s.repeated(many), u"select 1 from "_s + u"("_s.repeated(many),
          u"select 1 from t"_s + u" cross join t"_s.repeated(many)})
        EXPECT_TRUE(errorOf(nest).startsWith(u"191 ")) << nest.left(30).toStdString();
}

} // namespace
