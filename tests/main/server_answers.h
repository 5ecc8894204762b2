#pragma once

#include "main/connected_modules.h"

// A connected company whose procedures and functions are asked in SQL.
class ServerAnswers : public ConnectedModules {
protected:
    void SetUp() override;

    // Expressions with commas between them, and their values: "NULL|2.5|2024-05-01"; "; " between rows.
    struct Answer {
        QString question;
        QStringView expected;
        Answer(QAnyStringView question, QStringView expected)
            : question(question.toString()), expected(expected) {}
    };
    static void expect(std::initializer_list<Answer> answers, bool common = false);

    // The 62 bytes of a card's month as a literal: the given days from the first on, then zeros.
    static QString dayBuffer(const QList<int> &days);
};
