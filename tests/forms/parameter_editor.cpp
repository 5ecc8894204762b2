// The parameters of a system field on a host's window.

#include "forms/parameters/parameter_editor.h"

#include "forms/addons/control_values.h"
#include "forms/controls/combo_box.h"
#include "forms/on_screen.h"
#include "foundation/window_message_numbers.h"
#include "payroll/definitions.h"
#include "payroll/system_fields/system_field.h"
#include "platform/system/window_messages.h"
#include "worktime/worktime_module.h"

#include <QLabel>
#include <QLineEdit>

using namespace Qt::StringLiterals;
using namespace SysField;

namespace {

class ParameterWindow : public PayDefinitions {
protected:
    void SetUp() override {
        PayDefinitions::SetUp();
        CreateObjects();
        window.resize(300, 700);
        window.show();
    }

    void open(int field) {
        UstawPoleZGrida(window, field);
        window.grab(); // lays all out
    }
    // Of the parameter with that label.
    QWidget &control(const QString &label) const {
        for (const QLabel *tekst : window.findChildren<QLabel *>())
            if (tekst->isVisible() && tekst->text() == label)
                for (QWidget *beside : window.findChildren<QWidget *>(Qt::FindDirectChildrenOnly))
                    if (beside->isVisible() && beside->x() > tekst->x() &&
                        beside->geometry().contains(beside->x(), tekst->geometry().center().y()))
                        return *beside;
        throw std::runtime_error("no row " + label.toStdString());
    }
    TRComboBox &combo(const QString &label) const { return dynamic_cast<TRComboBox &>(control(label)); }

    QWidget window;
};

} // namespace

TEST_F(ParameterWindow, AnEmptyRoundingIsOneZlotyAndAChosenOneIsStored) {
    TPrzodek &tax = systemField(84);
    tax.SetElement(u"jak_zaokr_pod", u"");
    open(84);
    TRComboBox &rounding = combo(u"zaokrąglenie podatku"_s);
    EXPECT_EQ(rounding.currentText(), u"  1 zł");
    const auto save = [&] {
        tax.Zapisz(0);
        return stored(u"SELECT [VALUE] FROM POLAINIT WHERE [SECTION]='%1' AND [KEY]='jak_zaokr_pod'"_s.arg(
            tax.PobierzSkrot()));
    };
    EXPECT_EQ(save(), u"2");
    rounding.setCurrentText(u" 10 gr"_s);
    EXPECT_EQ(save(), u"1");
    KasujPole();
    EXPECT_EQ(last_paint, 0);
    EXPECT_FALSE(rounding.isVisible());
}

TEST_F(ParameterWindow, TakesWhatMakesSenseAndPutsTheRestBack) {
    ExecQuery(
        u"UPDATE ZBIOROWA SET [Pokazywac]=1 WHERE [X_I]=(SELECT MAX([X_I]) FROM ZBIOROWA WHERE [X_I]<4)"_s,
        true, 60);
    dtmTabele->tblRodzKoszt->Reopen();
    for (const QStringView name : {u"Biuro", u"Biuro"})
        add(&*dtmTabele->tblRodzKoszt, {{u"NAZWA"_s, name.toString()}});
    TPrzodek &pay = systemField(TWynagUrlWyp);
    const QString letters = pay.Wlasciwosc(u"zb");
    open(TWynagUrlWyp);
    setTextOfControl(control(u"drukować na liście"_s), u"TAK"_s);
    setTextOfControl(control(u"drukować na pasku"_s), u"może"_s);
    setTextOfControl(control(u"drukować na zbiorówce"_s), u"AB"_s);
    combo(u"wchodzi do struktury kosztów"_s).setCurrentIndex(2);
    pay.Zapisz(0);
    EXPECT_EQ(pay.Wlasciwosc(u"dl"), u"true");
    EXPECT_EQ(pay.Wlasciwosc(u"dp"), u"true");
    EXPECT_EQ(combo(u"drukować na pasku"_s).currentText(), u"tak");
    EXPECT_EQ(pay.Wlasciwosc(u"zb"), letters);
    EXPECT_EQ(pay.Wlasciwosc(u"dk"), u"2"); // two kinds have the same name

    open(TWynagUrlWyp);
    EXPECT_EQ(combo(u"wchodzi do struktury kosztów"_s).currentIndex(), 2);
    pay.SetElement(u"dl", u"false");
    for (const QString &choice : {u"nie"_s, u"tak"_s})
        setTextOfControl(control(u"drukować na liście"_s), choice);
    pay.Zapisz(0);
    EXPECT_EQ(pay.Wlasciwosc(u"dl"), u"true") << "chosen again, so it isn't the value from before";

    // Amounts that were changed elsewhere meanwhile are not overwritten with what the window shows.
    TPrzodek &costs = systemField(TKosztUzysk);
    open(TKosztUzysk);
    ZapiszParametr(u"k_podwyz", u"333", 0);
    setTextOfControl(control(u"koszt podstawowy"_s), u"260,5"_s);
    setTextOfControl(control(u"próg naliczenia kosztów"_s), u"dużo"_s);
    const double limit = costs.Element(eCurrency, eReq, u"prog_nal_kosztow").toDouble();
    costs.Zapisz(0);
    EXPECT_TRUE(
        MainVar::mainLastError.endsWith(u"Nieprawidłowa wartość w polu \"próg naliczenia kosztów\". Dana nie "
                                        "została zapisana (Ostrzeżenie)"));
    const auto set = MmDM->activeParameterSet();
    EXPECT_EQ((*set)[u"K_podst"].toDouble(), 260.5);
    EXPECT_EQ((*set)[u"K_podwyz"].toDouble(), 333);
    EXPECT_EQ((*set)[u"Prog_nal_kosztow"].toDouble(), limit);
    setTextOfControl(control(u"koszt podstawowy"_s), {});
    costs.Zapisz(0);
    EXPECT_EQ((*MmDM->activeParameterSet())[u"K_podst"].toDouble(), 260.5) << "no amount isn't 0";
}

TEST_F(ParameterWindow, TellsTheWindowOfTheFieldsWhatTheUserDoes) {
    std::vector<std::pair<int, qint64>> told;
    const int list = registerWindow([&](int message, qint64 wParam, qint64) -> qint64 {
        told.emplace_back(message, wParam);
        constexpr int escape = 27;
        if (message == parameterKeyMessage && wParam == escape)
            KasujPole(); // the host closes the editor in the middle of its event
        return 0;
    });
    MmDM->PolaSysT->_LFormHandle = list;
    systemField(TKosztUzysk).SetElement(u"dl", u"false");
    open(TKosztUzysk);
    EXPECT_TRUE(told.empty());
    TRComboBox &printed = combo(u"drukować na liście"_s);
    QTest::mouseDClick(printed.lineEdit(), Qt::LeftButton);
    EXPECT_EQ(printed.currentText(), u"tak");
    EXPECT_EQ(std::ranges::count(told, std::pair(int(parameterChangedMessage), qint64(0))), 1);
    QTest::keyClick(&printed, Qt::Key_Escape);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_TRUE(window.findChildren<QLineEdit *>().isEmpty());
    MmDM->PolaSysT->_LFormHandle = 0;
    unregisterWindow(list);
}

TEST_F(ParameterWindow, LabelsAreShownWhole) {
    for (int field = 1; field <= SysField::count; ++field) {
        open(field);
        for (const QLabel *label : window.findChildren<QLabel *>())
            if (label->isVisible()) {
                EXPECT_LE(label->fontMetrics().horizontalAdvance(label->text()), label->width())
                    << label->text().toStdString();
            }
    }
}
