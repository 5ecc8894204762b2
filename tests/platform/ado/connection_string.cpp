#include "platform/ado/connection_string.h"
#include "platform/system/exception.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;
using ado::ConnectionString;
using ado::connectionValue;

TEST(ConnectionString, IsTakenApart) {
    const ConnectionString text(u"Provider=SQLOLEDB.1; ;data source = /srv/db ;Use Encryption for Data=False;"
                                "Password='a;\"b''c' ;User ID=;Use Encryption for Data=True;"_s);
    EXPECT_EQ(text.value(u"Data Source"), u"/srv/db"_s);
    EXPECT_EQ(text.value(u"Password"), u"a;\"b'c"_s);
    EXPECT_EQ(text.value(u"User ID", u"sa"_s), QString());
    EXPECT_EQ(text.value(u"Use Encryption for Data"), u"True"_s);
    EXPECT_EQ(text.value(u"Initial Catalog", u"master"_s), u"master"_s);
    for (const QString &bad : {u"Password=\"open;Data Source=x"_s, u"Password=\"a\"b"_s, u"=x"_s, u"alone"_s})
        EXPECT_THROW(ConnectionString{bad}, DatabaseError) << bad.toStdString();
}

TEST(ConnectionString, KeepsEveryValueWhole) {
    const std::pair<QString, QString> cases[] = {
        {u"vok=met"_s, u"vok=met"_s},
        {u"a;User ID=sa"_s, u"\"a;User ID=sa\""_s},
        {u"a\"b"_s, u"'a\"b'"_s},
        {u"a\"b'c"_s, u"\"a\"\"b'c\""_s},
        {u"\"a\";User ID=\"sa\""_s, u"'\"a\";User ID=\"sa\"'"_s},
        {u" a"_s, u"\" a\""_s},
        {u"\""_s, u"'\"'"_s},
        {QString(), QString()},
    };
    for (const auto &[value, written] : cases) {
        EXPECT_EQ(connectionValue(value), written);
        const ConnectionString joined(u"Password="_s + connectionValue(value) + u";User ID=me"_s);
        EXPECT_EQ(joined.value(u"Password"), value);
        EXPECT_EQ(joined.value(u"User ID"), u"me"_s);
    }
    EXPECT_EQ(connectionValue(u"'a;b'"_s), u"'a;b'"_s); // already quoted
}
