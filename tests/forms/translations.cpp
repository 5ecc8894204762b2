// Windows in another language than Polish.

#include "forms/translations.h"
#include "forms/controls/button.h"
#include "forms/controls/combo_box.h"
#include "forms/controls/radio_group.h"
#include "forms/data/db_grid.h"
#include "forms/on_screen.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "modules/session.h"
#include "platform/ado/ado_query.h"
#include "support/local_server.h"

#include <QLabel>
#include <QMenu>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

class TranslatedForm : public TXForm {
public:
    TranslatedForm() : TXForm(u"frmB"_s) {
        setWindowTitle(u"Pracownik"_s);
        label.setObjectName(u"lblA"_s);
        button.setObjectName(u"btnA"_s);
        button.setToolTip(u"Drukuje kartę"_s);
        close.setObjectName(u"ZamknijBtn"_s);
        group.setObjectName(u"rgA"_s);
        group.setTitle(u"Płeć"_s);
        group.SetItems({u"kobieta"_s, u"mężczyzna"_s, u"inna"_s});
        combo.setObjectName(u"cmbA"_s);
        combo.SetItems({u"tak"_s, u"nie"_s});
        combo.setCurrentIndex(1);
        item->setObjectName(u"mniA"_s);
    }

    QLabel label{u"Nazwisko"_s, this};
    TRButton button{this, u"Drukuj"_s}, close{this, u"Zamknij"_s};
    TRadioGroup group{this};
    TRComboBox combo{this};
    QMenu menu{this};
    QAction *const item = menu.addAction(u"O'Neil"_s);
};

class TranslatedWindow : public Session {
protected:
    static void translate(const QString &key, const QString &native, const QString &more = u"[GOOGLED]=0"_s) {
        EXPECT_EQ(
            ExecQuery(u"UPDATE LANGINIT_EN SET [NATIVE]=:Native, %1 WHERE [CONTROLNAME]=:Key"_s.arg(more),
                      {{u"Native"_s, native}, {u"Key"_s, key}}, true, 60),
            1)
            << key.toStdString();
    }
    static QString origin(const QString &key) {
        const auto rows =
            ParseSQL(u"SELECT [ORIGIN] FROM LANGINIT_EN WHERE [FORMNAME]='frmB' AND [CONTROLNAME]=:Key "
                     "AND [GOOGLED]=0"_s,
                     {{u"Key"_s, key}}, true, 60);
        return rows->Eof() ? QString() : rows->Fields().front()->AsString();
    }

    QScopedValueRollback<quint8> english{MainVar::mainLanguageIde, 1};
    std::unique_ptr<TranslatedForm> form = TXForm::Create<TranslatedForm>();
};

QStringList optionsOf(const TRadioGroup &group) {
    QStringList texts;
    for (const QRadioButton *option : group.findChildren<QRadioButton *>())
        texts += option->text();
    return texts;
}

} // namespace

TEST_F(TranslatedWindow, CollectsItsTextsAndShowsTheirTranslations) {
    form->setWindowTitle(u"Pracownik - Jan Żółty"_s);
    CreateLanguage(*form);
    CreateLanguage(*form); // adds nothing more
    const auto count = ParseSQL(u"SELECT COUNT(*) FROM LANGINIT_EN WHERE [FORMNAME]='frmB'"_s, true, 60);
    EXPECT_EQ(count->Fields().front()->AsInteger(), 7);
    EXPECT_EQ(origin(u"frmB_frmB"_s), u"Pracownik");
    EXPECT_EQ(origin(u"lblA_frmB"_s), u"Nazwisko");
    EXPECT_EQ(origin(u"btnA_frmB"_s), u"Drukuj\r\nDrukuje kartę");
    EXPECT_EQ(origin(u"rgA_frmB"_s), u"Płeć\r\nkobieta\r\nmężczyzna\r\ninna\r\n");
    EXPECT_EQ(origin(u"mniA_frmB"_s), u"O'Neil");

    translate(u"frmB_frmB"_s, u"Employee"_s);
    translate(u"lblA_frmB"_s, u"Name"_s, u"[DONTTRANS]=1"_s);
    translate(u"btnA_frmB"_s, u"Print"_s);
    translate(u"ZamknijBtn_frmB"_s, u"Shut"_s);
    translate(u"rgA_frmB"_s, u"Sex\r\nfemale"_s);
    translate(u"cmbA_frmB"_s, u"yes\r\nno\r\n"_s);
    for (int showing = 0; showing < 2; ++showing) {
        form->show();
        EXPECT_EQ(form->windowTitle(), u"Employee - Jan Żółty");
        EXPECT_EQ(form->label.text(), u"Nazwisko");
        EXPECT_EQ(form->button.text() + form->button.toolTip(), u"Print");
        EXPECT_EQ(form->close.text() + form->close.toolTip(), u"CloseClose window");
        EXPECT_EQ(form->group.title(), u"Sex");
        EXPECT_THAT(optionsOf(form->group), testing::ElementsAre(u"female"_s, u""_s, u""_s));
        EXPECT_EQ(form->combo.currentText(), u"no");
        EXPECT_EQ(form->combo.currentIndex(), 1);
        form->hide();
    }
    ActivateLanguage(*form, true);
    EXPECT_EQ(form->windowTitle(), u"Pracownik - Jan Żółty");
    EXPECT_EQ(form->button.toolTip(), u"Drukuje kartę");
    EXPECT_EQ(form->close.text(), u"Zamknij");
    EXPECT_EQ(form->combo.currentText(), u"nie");

    form->setWindowTitle(u"Pracownikowi"_s); // another word
    ActivateLanguage(*form);
    EXPECT_EQ(form->windowTitle(), u"Pracownikowi");
}

TEST_F(TranslatedWindow, TitlesOfAGridAreFoundByTheLabelsOfItsFields) {
    TADODataSet table;
    for (const QString &name : {u"Nazwisko"_s, u"Imie"_s, u"Wiek"_s})
        table.AddField(TFieldType::String, name, 20);
    table[u"Imie"].SetDisplayLabel(u"Imię"_s);
    table.Open();
    TDataSource source;
    source.SetDataSet(&table);
    auto &grid = *new TRDBGrid(form.get());
    grid.setObjectName(u"LGrid"_s);
    grid.SetDataSource(&source);
    CreateLanguage(*form);
    EXPECT_EQ(origin(u"LGrid"_s), u"Nazwisko\r\nImię\r\nWiek\r\n");
    translate(u"LGrid"_s, u"Surname\r\nName\r\n"_s);

    const auto titles = [&] { return QStringList{grid.TitleOf(0), grid.TitleOf(1), grid.TitleOf(2)}; };
    form->show();
    EXPECT_EQ(titles(), QStringList({u"Surname"_s, u"Name"_s, u"Wiek"_s}));
    ActivateLanguage(*form, true);
    EXPECT_EQ(titles(), QStringList({u"Nazwisko"_s, u"Imię"_s, u"Wiek"_s}));
    form->hide();
}

TEST_F(TranslatedWindow, AServiceTranslatesWhatHasNoTranslation) {
    if (!IsInternetConnectedByLAN())
        GTEST_SKIP() << "without a network the service isn't asked";
    int questions = 0;
    QByteArray answer = "{}";
    const LocalServer service([&](Peer &peer) {
        int size = 0;
        for (QByteArray line = peer.readLine(); !line.isEmpty(); line = peer.readLine())
            if (line.toLower().startsWith("content-length:"))
                size = line.sliced(15).trimmed().toInt();
        peer.read(size);
        ++questions;
        peer.write("HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: " +
                   QByteArray::number(answer.size()) + "\r\n\r\n" + answer);
    });
    const QScopedValueRollback address(MainVar::mainTranslateAddr,
                                       u"http://127.0.0.1:%1"_s.arg(service.port));
    const QScopedValueRollback automatic(MainVar::mainAutoTranslate, true);
    const QScopedValueRollback program(MainVar::mainDLL, false);
    form->show();
    EXPECT_EQ(questions, 1); // one that doesn't answer would keep the window from coming up
    EXPECT_EQ(form->label.text(), u"Nazwisko");
    form->hide();

    translate(u"btnA_frmB"_s, u"Print"_s);
    answer = R"([{"translations":[{"text":"Other","to":"en"}]}])";
    form->show();
    EXPECT_EQ(form->label.text(), u"Other");
    EXPECT_EQ(form->button.text(), u"Print");
}
