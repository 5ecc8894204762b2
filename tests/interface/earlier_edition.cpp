// A host of this edition and one of the earlier product line in one process, at work on one installation.

#include "interface/table_host.h"

#include "platform/system/code_page_1250.h"
#include "platform/system/machine.h"

#include <QFileInfo>

using namespace Qt::StringLiterals;

extern "C" { // programs/earlier_host.c
// With C linkage the linker does not compare parameter types, so these declarations have to be
// kept equal to the definitions by hand.
int earlier_begin(const char *file, const char *folder);
void earlier_end();
void *earlier_function(const char *name);
int earlier_change(char *reason, dadeve_char *name);
void earlier_print(const dadeve_char *path, char *reason);
}

namespace {

// Starts this edition first and then loads the other library on the same folder. The end runs in
// reverse, so the other edition lets go before the base fixture is torn down.
class BothEditions : public HostWithBanks {
protected:
    void SetUp() override {
        HostWithBanks::SetUp();
        // The SELECT yields a row for each existing user, all with the number 7, so it counts on
        // USERS holding just one.
        onCommon(u"INSERT INTO USERS (X_I, Nazwa, Haslo, X_IRights) "
                 u"SELECT 7, 'EWA', 'cdc', X_IRights FROM USERS"_s);
        onCommon(u"UPDATE BANK SET Nr_banku='10500000' WHERE Nr_banku='1050'"_s);
        const QString library = QFileInfo(programFile()).dir().filePath(u"libDADEve.so"_s);
        ASSERT_TRUE(earlier_begin(library.toUtf8(), installation.folder().toUtf8())) << earlierError();
    }
    void TearDown() override {
        earlier_end();
        HostWithBanks::TearDown();
    }

    // Functions in UTF-16 have the types that they have in this edition.
    template <typename Function>
    static Function *earlier(Function *, const char *name) {
        // The first argument is there only for its type: earlier(OpenQuery, "OpenQueryW") gives
        // the function of the other library with the signature of OpenQuery.
        return reinterpret_cast<Function *>(earlier_function(name));
    }
    static std::string earlierError() { return textOf(earlier(GetLastError, "GetLastErrorW")).toStdString(); }
};

} // namespace

TEST_F(BothEditions, ShareRowsLocksAndPolishLetters) {
    char reason[1024];
    char16_t name[16'384];
    // The reason comes as bytes in code page 1250 and is read only when the change fails.
    const auto change = [&] { return earlier_change(reason, name) ? u"done"_s : fromCodePage1250(reason); };
    // The open edit locks the row against the other edition too, until TableCancel releases it.
    ASSERT_TRUE(succeeded(TableEdit(banks)));
    EXPECT_EQ(change(), u"Rekord zablokowany przez użytkownika ADMIN"_s);
    ASSERT_TRUE(TableCancel(banks));
    EXPECT_EQ(change(), u"done"_s);
    EXPECT_EQ(QStringView(name), u"Żółć");
    // The other edition has changed the row in the database, so this one has to read it again.
    TableRequery(banks);
    EXPECT_EQ(textIn(banks, u"Nazwa"), u"Żółć"_s);
    EXPECT_EQ(textIn(banks, u"Swift"), u"Omega"_s);
}

TEST_F(BothEditions, KeepTheEndOfTextsWithForeignLetters) {
    const int query =
        earlier(OpenQuery, "OpenQueryW")(u"SELECT N'<i>½ etatu, Шевченко – koniec</i>' AS Tekst", true);
    ASSERT_NE(query, 0) << earlierError();
    char16_t wide[100];
    for (const char *function : {"GetTableFieldAsStringW", "GetTableFieldAsMemoW"}) {
        // ½ and the Cyrillic letters are spelled out in Latin ones, while the dash stays, as code
        // page 1250 has it.
        EXPECT_TRUE(earlier(GetTableFieldAsString, function)(query, u"Tekst", wide));
        EXPECT_EQ(QStringView(wide), u"<i>1/2 etatu, Shevchenko – koniec</i>") << function;
    }
    char bytes[100];
    using InBytes = dadeve_flag(int32_t, const char *, char *);
    const auto read = reinterpret_cast<InBytes *>(earlier_function("GetTableFieldAsString"));
    EXPECT_TRUE(read(query, "Tekst", bytes));
    // One question mark replaces each foreign letter, eight of them for the name, so the text
    // keeps its length and the closing tag is not cut off.
    EXPECT_EQ(fromCodePage1250(bytes), u"<i>? etatu, ???????? – koniec</i>"); // in no more room
}

TEST_F(BothEditions, CutOnlyTextsInUtf16) {
    // Without the cast to varchar(max), REPLICATE would stop at 8000 bytes. Two letters 70,000
    // times make 140,000.
    const int query = earlier(OpenQuery, "OpenQueryW")(
        u"SELECT REPLICATE(CAST('ab' AS varchar(max)), 70000) AS Tekst", true);
    ASSERT_NE(query, 0) << earlierError();
    std::u16string wide(140'001, u'#');
    // With the terminator these lengths fill 16,384 and 131,072 code units.
    for (const auto &[function, length] :
         {std::pair{"GetTableFieldAsStringW", 16'383}, {"GetTableFieldAsMemoW", 131'071}}) {
        EXPECT_TRUE(earlier(GetTableFieldAsString, function)(query, u"Tekst", wide.data()));
        EXPECT_EQ(QStringView(wide.c_str()).size(), length) << function;
    }
    std::string bytes(140'001, '#');
    using InBytes = dadeve_flag(int32_t, const char *, char *);
    const auto read = reinterpret_cast<InBytes *>(earlier_function("GetTableFieldAsString"));
    EXPECT_TRUE(read(query, "Tekst", bytes.data()));
    EXPECT_EQ(std::strlen(bytes.data()), 140'000);
    // A null buffer is accepted, while a null field name fails and empties the buffer.
    EXPECT_TRUE(read(query, "Tekst", nullptr));
    EXPECT_FALSE(read(query, nullptr, bytes.data()));
    EXPECT_STREQ(bytes.data(), "");
}

TEST_F(BothEditions, PrintWorkCardsInTheirOwnWay) {
    onCompany(
        u"INSERT INTO PRACOWNK (Nazwisko, Imie, Umowa_o_prace, X_IKalendarz) VALUES ('Żak', 'Anna', 1, 1) "
        u"INSERT INTO HISTORIA (X_IPracownik, AktZatrudnienie, X_Default, Od, X_IKalendarz) "
        u"SELECT X_I, 1, 1, '20200101', 1 FROM PRACOWNK"_s);
    const QString path = installation.folder() + u"/karta.htm"_s;
    char reason[1024];
    earlier_print(wide(path), reason);
    EXPECT_STREQ(reason, "");
    QFile file(path);
    ASSERT_TRUE(file.open(QIODevice::ReadOnly));
    // The page of the other edition is in code page 1250 and not in UTF-16, so its bytes are
    // decoded accordingly.
    const QString page = fromCodePage1250(file.readAll());
    EXPECT_TRUE(page.startsWith(u"<HTML>"));
    EXPECT_TRUE(page.contains(u"charset=windows-1250") && page.contains(u"Żak") && page.contains(u"Godb"));
    EXPECT_FALSE(page.contains(u"Gdyż"));
}
