#pragma once

#include "interface/pay_list_host.h"
#include "interface/printed_page.h"

#include <QRegularExpression>

// Anna Nowak was paid 5,000.00 for each month from August to October 2025, on its last day. The tables stand
// on her and on her position for October, and documents can be printed.
class HostWithPaidEmployee : public HostWhoPays {
protected:
    void SetUp() override {
        HostWhoPays::SetUp();
        const int basicPay = addComponent(u"Zasadnicza", 1, 1);
        addRegister();
        openLists();
        std::vector<int> fields = usualFields;
        fields.insert(fields.end(), {105, 106, 108}); // where the pay goes
        define(u"Płace", {basicPay}, inOrder(fields));
        hireBorn(1985, 5000);
        for (const dadeve_date paid : {dateOf(2025, 8, 31), dateOf(2025, 9, 30), dateOf(2025, 10, 31)})
            payList(paid);
        ASSERT_TRUE(succeeded(CreateMakiety()));
    }

    // What people read on the first page, in one line.
    static QString textOfPage(int document) {
        static const QRegularExpression style(QStringLiteral("<STYLE.*?</STYLE>"),
                                              QRegularExpression::CaseInsensitiveOption |
                                                  QRegularExpression::DotMatchesEverythingOption),
            markup(QStringLiteral("<[^>]*>"));
        QString text = printed(document);
        text.remove(style)
            .replace(markup, QStringLiteral(" "))
            .replace(QStringLiteral("&nbsp;"), QStringLiteral(" "));
        return text.simplified();
    }
};
