/*
 * Checks which global text and which stored row a message leaves behind. The fixture is itself the
 * message store: it registers in its constructor, so the message functions called by a test end in
 * its overrides, and the test compares the collected rows with the globals mainLastError and
 * mainLastInfo. Conditional warnings also ask the fixture whether their number is hidden and which
 * answer was kept for it.
 */
#include "foundation/messages.h"

#include "foundation/main_var.h"
#include "platform/system/exception.h"
#include "support/print_qstring.h"

#include <QStringList>

#include <gtest/gtest.h>

#include <map>

using namespace Qt::StringLiterals;

namespace {

// Notes every row as "kind|caption|message|buttons" and keeps the switched-off warnings.
class Messages : public testing::Test, MessageStore {
protected:
    Messages() {
        setMessageStore(this);
        // A known starting text lets a test tell a global that was left alone from one that was
        // overwritten.
        MainVar::mainLastError = MainVar::mainLastInfo = u"before"_s;
    }
    // GoogleTest builds a new fixture for each test, so the pointer to this one must not stay
    // registered.
    ~Messages() override { setMessageStore(nullptr); }

    void record(MessageKind kind, const QString &caption, const QString &message,
                std::optional<int> buttons) override {
        // Throwing before the append leaves rows unchanged, as with a store that could not write.
        if (failing)
            throw DatabaseError(u"No row"_s);
        rows += u"%1|%2|%3|%4"_s.arg(int(kind)).arg(caption, message).arg(buttons.value_or(-1));
    }
    bool isWarningShown(int number, cwOps) override { return !hidden.contains(number); }
    // The lookup with [] runs only for a number that is present; otherwise it would insert an
    // entry, and the warning would count as hidden from then on.
    int warningAnswer(int number, cwOps, int defaultAnswer) override {
        return hidden.contains(number) ? hidden[number] : defaultAnswer;
    }
    void showWarningAgain(int number, cwOps) override { hidden.erase(number); }
    void hideWarning(int number, cwOps, int answer) override { hidden[number] = answer; }

    bool failing = false;
    QStringList rows;
    std::map<int, int> hidden; // number and answer
};

} // namespace

TEST_F(Messages, BecomeTheLastTextsAndRows) {
    ErrorMsg(u"Brak danych"_s);
    EXPECT_EQ(MainVar::mainLastError, u"Brak danych"_s);
    WarningMsg(u"Za późno"_s, u"Kowalski"_s);
    // A warning replaces the error before it and goes to the error text with a suffix, not to
    // mainLastInfo. Its own caption shows up only in the row.
    EXPECT_EQ(MainVar::mainLastError, u"Za późno (Ostrzeżenie)"_s);
    EXPECT_EQ(MainVar::mainLastInfo, u"before"_s);
    InfoMsg(u"Gotowe"_s);
    EXPECT_EQ(MainVar::mainLastInfo, u"Gotowe"_s);
    DetailErrorMsg(u"Nie można usunąć"_s, u"Umowy"_s);
    // DetailErrorMsg changes neither the last error nor the rows, which stay at three.
    EXPECT_EQ(MainVar::mainLastError, u"Za późno (Ostrzeżenie)"_s);
    EXPECT_EQ(rows,
              (QStringList{u"3|Błąd|Brak danych|-1"_s, u"2|Kowalski|Za późno|-1"_s, u"1||Gotowe|-1"_s}));
}

// Each may ask for something else, and a host's buffer ends somewhere.
TEST_F(Messages, NoWarningPushesOutAnother) {
    WarningMsg(u"Skoryguj listę"_s);
    CondWarnMsg(7, u"Urlop"_s);
    WarningMsg(u"Skoryguj listę"_s);
    // Three calls leave two lines: the repeated text is not added again.
    EXPECT_EQ(MainVar::mainLastError, u"Skoryguj listę (Ostrzeżenie)\r\nUrlop (Ostrzeżenie)"_s);
    for (int employee = 1; employee <= 1'000; ++employee)
        WarningMsg(u"Pracownik %1"_s.arg(employee));
    EXPECT_TRUE(
        MainVar::mainLastError.endsWith(u"\r\nPracownik 999 (Ostrzeżenie)\r\nPracownik 1000 (Ostrzeżenie)"));
    // With some 29 characters a line, all 1,000 warnings would need about 29,000. The oldest go
    // first, and what is left starts at a whole line.
    EXPECT_TRUE(MainVar::mainLastError.startsWith(u"Pracownik 9"));
    EXPECT_LT(MainVar::mainLastError.size(), 4'096);
    ErrorMsg(u"Brak danych"_s);
    EXPECT_EQ(MainVar::mainLastError, u"Brak danych"_s);
}

TEST_F(Messages, AnErrorIsToldEvenWhenItsRowFails) {
    failing = true;
    EXPECT_THROW(ErrorMsg(u"Brak danych"_s), DatabaseError);
    // The exception comes out of record(), so the text has to be set before the row is written.
    EXPECT_EQ(MainVar::mainLastError, u"Brak danych"_s);
}

TEST_F(Messages, QuestionsAnswerThemselves) {
    EXPECT_EQ(Confirm(u"Usunąć?"_s), answerYes);
    EXPECT_EQ(Confirm(u"Usunąć?"_s, buttonsYesNo | defaultNo), answerNo);
    EXPECT_EQ(Confirm(u"Usunąć?"_s, buttonsYesNoCancel | defaultCancel), answerCancel);
    // With both default flags set, the answer is still No.
    EXPECT_EQ(Confirm(u"Usunąć?"_s, buttonsYesNo | defaultNo | defaultCancel), answerNo);
    EXPECT_EQ(rows.front(), u"4|Potwierdzenie|Usunąć?|4"_s);
    EXPECT_EQ(MainVar::mainLastError, u"before"_s);
}

TEST_F(Messages, ConditionalWarningsCanBeSwitchedOff) {
    EXPECT_EQ(CondWarnMsg(7, u"Pytanie"_s, cwUserIni, answerNo, cwmConfirm), answerNo);
    EXPECT_EQ(MainVar::mainLastError, u"before"_s);
    EXPECT_EQ(CondWarnMsg(7, u"Uwaga"_s), answerYes);
    EXPECT_EQ(MainVar::mainLastError, u"Uwaga (Ostrzeżenie)"_s);
    // From here the kept answer comes back, with no new text and no new row, until CondWarnReset
    // erases the number.
    hidden[7] = answerNo;
    EXPECT_EQ(CondWarnMsg(7, u"Inna"_s), answerNo);
    EXPECT_EQ(MainVar::mainLastError, u"Uwaga (Ostrzeżenie)"_s);
    EXPECT_EQ(rows, (QStringList{u"4|Potwierdzenie|Pytanie|-1"_s, u"2||Uwaga|-1"_s}));
    CondWarnReset(7);
    EXPECT_EQ(CondWarnMsg(7, u"Inna"_s), answerYes);
}
