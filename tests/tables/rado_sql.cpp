#include "tables/select/rado_sql.h"

#include "support/print_qstring.h"

#include <QStringList>
#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

TEST(StatementTexts, AreCutAtTheirOwnFromAndWhere) {
    const struct {
        QString columns, from, where;
    } cases[] = {
        {u"SELECT [A] "_s, u"FROM T WITH (NOLOCK)"_s, {}},
        {u"SELECT (SELECT 1 FROM K WHERE 1=1) AS [A] "_s, u"FROM T "_s,
         u"WHERE A IN (SELECT B FROM U WHERE C=1)"_s},
        {u"SELECT ') FROM ''WHERE' AS [FROM (] "_s, u"FROM T "_s, u"WHERE A='WHERE'"_s},
        {u"select FROM_DAY, A_FROM /* from */ "_s, u"from NOWHERE "_s, u"where A=:Where"_s},
        {u"SELECT 1"_s, {}, {}},
    };
    for (const auto &[columns, from, where] : cases) {
        EXPECT_EQ(rado::fromPart(columns + from + where), from + where);
        EXPECT_EQ(rado::wherePart(columns + from + where), where);
    }
}

TEST(StatementTexts, AtSignsInsideTextsStay) {
    EXPECT_EQ(rado::withSystemNames(u"[@I]>0 AND Mail='o''@b.pl' AND @J=1"_s),
              u"[X_I]>0 AND Mail='o''@b.pl' AND X_J=1"_s);
}

TEST(StatementTexts, OnlyNamesAreBracketedInAnOrder) {
    EXPECT_EQ(rado::orderBy(u"A;Data od DESC"_s), u" ORDER BY [A],[Data od] DESC"_s);
    EXPECT_EQ(rado::orderBy({}), QString());
    EXPECT_EQ(rado::bracketedNames(u"([A]=1) AND ([B]='[C]') OR ([A]=3)"_s), (QStringList{u"A"_s, u"B"_s}));
}
