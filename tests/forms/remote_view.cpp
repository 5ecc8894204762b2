// The windows as a host shows them elsewhere, and what people do there.

#include "forms/remote/remote_view.h"

#include "forms/controls/button.h"
#include "forms/controls/combo_box.h"
#include "forms/controls/date_time_picker.h"
#include "forms/controls/file_name_edit.h"
#include "forms/data/db_grid.h"
#include "forms/house/combo_boxes.h"
#include "forms/on_screen.h"
#include "forms/remote/change_finder.h"
#include "forms/remote/descriptions.h"
#include "forms/remote/form_picture.h"
#include "forms/remote/remote_lists.h"
#include "forms/remote/remote_messages.h"
#include "foundation/compression/lz_compress.h"
#include "foundation/compression/lzr_bitmap.h"
#include "foundation/main_var.h"
#include "platform/ado/ado_query.h"
#include "platform/system/exception.h"
#include "platform/system/window_messages.h"
#include "support/process.h"

#include <QClipboard>
#include <QLineEdit>
#include <QMenu>
#include <QtEndian>

#include <thread>
#include <unistd.h>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

Bitmap blank(int width, int height, int bits) {
    Bitmap bitmap{.width = width, .height = height, .bitsPerPixel = bits};
    bitmap.rows = QByteArray(bitmap.rowSize() * height, 0);
    return bitmap;
}

} // namespace

TEST(ChangedRectangle, HoldsAllChangedPixelsInUnitsOfTheDepth) {
    struct Case {
        int bits, width;
        std::vector<QPoint> changed;
        QRect found;
    };
    const Case cases[] = {
        {24, 5, {{3, 1}}, {3, 1, 1, 1}},
        {8, 6, {{3, 1}}, {2, 1, 2, 1}},
        {8, 5, {{4, 0}}, {4, 0, 1, 1}}, // never beyond the picture
        {32, 3, {{2, 2}}, {2, 2, 1, 1}},
        {16, 6, {{5, 0}, {1, 3}}, {0, 0, 6, 4}},
        {4, 6, {{2, 2}, {3, 1}}, {2, 1, 2, 2}},
        {1, 20, {{9, 1}, {19, 2}}, {8, 1, 12, 2}},
        {32, 4, {{0, 0}, {3, 0}, {1, 3}}, {0, 0, 4, 4}},
    };
    for (const auto &[bits, width, changed, found] : cases) {
        Bitmap bitmap = blank(width, 4, bits);
        EXPECT_FALSE(changeIn(bitmap)) << bits;
        for (const QPoint &pixel : changed)
            bitmap.rows[pixel.y() * bitmap.rowSize() + pixel.x() * bits / 8] =
                char(1 << (bits < 8 ? 8 - bits - pixel.x() * bits % 8 : 0));
        EXPECT_EQ(changeIn(bitmap), found) << bits << " bits, " << width << " wide";
    }
}

TEST(FormPicture, KeepsItsPixelsInEveryDepthAndEncoding) {
    QImage image(3, 2, QImage::Format_RGB32);
    image.fill(Qt::black);
    image.setPixel(2, 1, 0xFFFF0000);
    image.setPixel(0, 1, 0xFFFFFFFF);
    for (const int bits : {4, 8, 16, 24, 32, 0}) {
        const Bitmap bitmap = toBitmap(image, bits);
        EXPECT_EQ(bitmap.bitsPerPixel, bits ? bits : 32);
        EXPECT_EQ(colorAt(bitmap, 2, 1), 0xFF0000u) << bits;
        EXPECT_EQ(colorAt(bitmap, 0, 1), 0xFFFFFFu) << bits;
        EXPECT_EQ(changeIn(bitmap), QRect(0, 1, 3, 1)) << bits; // black is no change
        EXPECT_EQ(fromBitmapFile(encodedPicture(bitmap, 0)), bitmap) << bits;

        TLZRBitmap compressed;
        compressed.LZRLoadFromStream(encodedPicture(bitmap, 1));
        EXPECT_EQ(static_cast<const Bitmap &>(compressed), bitmap);
        const QByteArray container = encodedPicture(bitmap, 2);
        QByteArray file;
        TLZCompress compressor;
        compressor.FInputStream = &container;
        compressor.FOutputStream = &file;
        compressor.DeCompressFile();
        EXPECT_EQ(fromBitmapFile(file), bitmap);
    }
    EXPECT_EQ(colorAt(toBitmap(image, 1), 0, 1), 0xFFFFFFu);
}

TEST(FormInfo, TellsHowMuchOfItIsUsed) {
    std::array<quint8, TFormInfo::size + 1> bytes{};
    bytes.back() = 77;
    const TFormInfo record(bytes.data());
    const auto lengthOf = [&](const TFormInfo::Values &values) {
        record.tell(FormNews::deactivated, values);
        return int(record[TFormInfo::Long]);
    };
    EXPECT_EQ(lengthOf({.handle = 5, .place = {1, 2, 3, 4}}), 0);
    EXPECT_EQ(lengthOf({.borderStyle = 2}), 1);
    EXPECT_EQ(lengthOf({.name = u"frmKartotekaPracownikow"_s}), 2);
    EXPECT_EQ(lengthOf({.caption = u"ż"_s.repeated(70), .name = u"frmKartotekaPracownikow"_s}), 3);
    EXPECT_EQ(record[TFormInfo::Name], u"frmKartotekaPrac");
    EXPECT_EQ(record[TFormInfo::Caption], u"ż"_s.repeated(64));
    EXPECT_EQ(bytes.back(), 77);
}

namespace {

class PersonForm : public TXForm {
public:
    PersonForm() : TXForm(u"frmPerson"_s) {
        resize(300, 120);
        setWindowTitle(u"Pracownik"_s);
        name.setObjectName(u"edtName"_s);
        name.setGeometry(20, 20, 200, 24);
        town.setObjectName(u"cmbTown"_s);
        town.setGeometry(20, 50, 200, 24);
        town.SetItems({u"Łódź"_s, u"Toruń"_s, u"Kęty"_s});
        save.setGeometry(20, 80, 80, 24);
        save.setToolTip(u"Zapisuje"_s);
    }
    QLineEdit name{this};
    TRComboBox town{this};
    TRButton save{this, u"Zapisz"_s};
};

// The blocks of the host, which it shares with the program under test.
class ShownElsewhere : public OnScreen {
protected:
    struct News {
        FormNews code;
        int handle, left, top, width, height, x;
        QString name, caption;
    };

    void SetUp() override {
        mainRC = true;
        mainSessionNum = ::getpid();
        mainUserIde = 1;
        info = SharedMemory::openOrCreate(u"FormInfo%1"_s.arg(mainSessionNum), TFormInfo::size);
        data = SharedMemory::openOrCreate(u"FormData%1"_s.arg(mainSessionNum), 4 + 4'194'304);
        ASSERT_TRUE(info && data);
    }
    void TearDown() override {
        mainRC = mainRCBuf = mainRCHint = mainRCTerminated = false;
        mainSessionNum = mainUserIde = mainBtsPerPixel = 0;
    }

    std::optional<News> read() const {
        const TFormInfo record(info->data());
        if (record.awaited(TFormInfo::Msg) == 0)
            return std::nullopt;
        const News news{
            FormNews(record[TFormInfo::Msg]), record[TFormInfo::Handle], record[TFormInfo::Left],
            record[TFormInfo::Top],           record[TFormInfo::Width],  record[TFormInfo::Height],
            record[TFormInfo::XPos],          record[TFormInfo::Name],   record[TFormInfo::Caption]};
        record.announce(TFormInfo::Msg, 0);
        return news;
    }
    News await(FormNews code) const {
        for (int round = 0; round < 20'000; ++round) {
            if (const auto news = read(); news && news->code == code)
                return *news;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        throw Exception(u"Nothing was heard of %1"_s.arg(int(code)));
    }
    QByteArray payload() const {
        return {reinterpret_cast<const char *>(data->data()) + 4, qFromLittleEndian<qint32>(data->data())};
    }

    static int at(int x, int y) { return y << 16 | x; }
    static void queue(int window, const std::vector<std::array<int, 3>> &messages) {
        const auto block = SharedMemory::open(u"RCMessage%1%2"_s.arg(mainSessionNum).arg(window), 4096);
        if (!block)
            throw Exception(u"The window has no queue"_s);
        const SharedMemory::Lock lock(*block);
        quint8 *slot = block->data();
        while (qFromLittleEndian<qint32>(slot) != 0)
            slot += 16;
        for (const auto &message : messages)
            for (const int value : {message[0], message[1], message[2], 0}) {
                qToLittleEndian(qint32(value), slot);
                slot += 4;
            }
    }

    std::optional<SharedMemory> info, data;
};

void demand(bool holds, const char *what) {
    if (!holds)
        throw Exception(QString::fromLatin1(what));
}

} // namespace

TEST_F(ShownElsewhere, AnotherProcessSeesTheWindowAndTypesIntoIt) {
    Process host([this](const auto &) {
        const News started = await(FormNews::started);
        demand(started.name == u"frmPerson" && started.caption == u"Pracownik", "start");
        await(FormNews::picture);
        const Bitmap picture = fromBitmapFile(payload());
        demand(picture.width == started.width && picture.height == started.height, "picture");
        const int held = 1;
        queue(started.handle, {{mousePressed, at(40, 30), held},
                               {mouseReleased, at(40, 30), 0},
                               {characterTyped, 'A', 0},
                               {characterTyped, 0x142, 0},  // ł
                               {keyPressed, 'A', 0x1E0001}, // letters come as characters only
                               {keyPressed, 37, 0x14B0001}, // left
                               {characterTyped, 'a', 0},
                               {characterTyped, 1, 0}, // Ctrl+A
                               {characterTyped, 3, 0}, // Ctrl+C
                               {keyPressed, 9, 0},
                               {mousePressed, at(30, 90), held},
                               {mouseReleased, at(30, 90), 0}});
        await(FormNews::closed);
        await(FormNews::closed);
    });
    {
        const auto form = TXForm::Create<PersonForm>();
        int clicks = 0;
        form->save.OnClick = [&](QObject &) { ++clicks; };
        form->show();
        EXPECT_TRUE(QTest::qWaitFor([&] { return clicks > 0; }, 20'000));
        EXPECT_EQ(form->name.text(), u"Aał");
        EXPECT_EQ(QApplication::clipboard()->text(), u"Aał");
        form->close();
    }
    EXPECT_TRUE(host.succeeds());
}

namespace {

// A host that reads at once: each message can be looked at until the next one comes.
class SeenAtOnce : public ShownElsewhere {
protected:
    void SetUp() override {
        ShownElsewhere::SetUp();
        mainRCTerminated = true;
        form = TXForm::Create<PersonForm>();
        form->show();
        QTest::qWait(250); // until the first picture
        read();
    }
    void tell(int message, qint64 wParam = 0, qint64 lParam = 0) const {
        sendWindowMessage(handleOf(*form), message, wParam, lParam);
    }

    std::unique_ptr<PersonForm> form;
};

} // namespace

TEST_F(SeenAtOnce, OnlyWhatHasChangedIsSentAgain) {
    RemoteView &view = *form->Remote;
    const auto sent = [&] {
        view.SendFormImage();
        return read();
    };
    EXPECT_EQ(sent()->code, FormNews::picture); // the host takes whole ones only
    mainRCBuf = true;
    form->name.setText(u"Żak"_s);
    const auto change = sent();
    EXPECT_EQ(change->code, FormNews::changedPicture);
    EXPECT_TRUE(
        form->name.geometry().contains(QRect(change->left, change->top, change->width, change->height)));
    EXPECT_EQ(fromBitmapFile(payload()).width, change->width);
    EXPECT_EQ(sent()->code, FormNews::picture); // nothing has changed

    form->name.clear();
    form->resize(280, 120);
    view.XResize(false);
    EXPECT_EQ(read()->code, FormNews::resized);
    EXPECT_EQ(sent()->width, 280);
    EXPECT_EQ(fromBitmapFile(payload()).width, 280);

    form->hide();
    read();
    EXPECT_FALSE(sent());
}

TEST_F(SeenAtOnce, AListIsShownAndChosenFromByTheHost) {
    int changes = 0;
    form->town.OnChange = [&](QObject &) { ++changes; };
    form->town.setCurrentIndex(-1);
    static_cast<QComboBox &>(form->town).showPopup();
    const auto list = read();
    EXPECT_EQ(list->code, FormNews::list);
    EXPECT_EQ(QRect(list->left, list->top, list->width, list->height), form->town.geometry());
    EXPECT_EQ(payload(),
              "-1;-1;0;0;-1;10\r\n<ITEMS>\r\n\xA3\xF3\x64\x9F\r\nToru\xF1\r\nK\xEAty\r\n</ITEMS>\r\n");
    tell(itemChosen, 1);
    EXPECT_EQ(form->town.currentText(), u"Toruń");
    EXPECT_EQ(changes, 1);
    EXPECT_FALSE(form->town.DroppedDown);
    tell(itemChosen, 0); // the list is closed
    EXPECT_EQ(form->town.currentText(), u"Toruń");

    form->town.setFocus();
    static_cast<QComboBox &>(form->town).showPopup();
    tell(keyPressed, 40, 0x1500001); // down
    tell(keyPressed, 13);
    QApplication::processEvents();
    EXPECT_EQ(form->town.currentText(), u"Kęty");
    EXPECT_TRUE(form->isVisible()) << "Enter was for the list";
}

TEST_F(SeenAtOnce, ARowTakesWhatTheHostChoosesForItsField) {
    TADODataSet people;
    people.AddField(TFieldType::String, u"Miasto"_s, 20);
    people.Open();
    people.Append();
    people.Post();
    TDataSource source;
    source.SetDataSet(&people);
    auto *const town = new RDBComboBox(form.get());
    town->SetItems({u"Łódź"_s, u"Toruń"_s});
    town->FDataLink.SetFieldName(u"Miasto"_s);
    town->FDataLink.SetDataSource(&source);
    town->show();
    town->showPopup();
    tell(itemChosen, 1);
    people.Post();
    EXPECT_EQ(people[u"Miasto"].AsString(), u"Toruń");
    delete town;
}

TEST_F(SeenAtOnce, AColumnOfAGridIsChosenFromToo) {
    TADODataSet towns, people;
    towns.AddField(TFieldType::Integer, u"X_I"_s);
    towns.AddField(TFieldType::String, u"Nazwa"_s, 20);
    towns.Open();
    for (const auto &[key, name] : {std::pair(5, u"Kęty;\r\nwieś"_s), {8, u"Łódź"_s}}) {
        towns.Append();
        towns[u"X_I"].SetAsInteger(key);
        towns[u"Nazwa"].SetAsString(name);
        towns.Post();
    }
    people.AddField(TFieldType::Integer, u"X_IMiasto"_s);
    TField &town = people.AddField(TFieldType::String, u"Miasto"_s, 20);
    town.FieldKind = TFieldKind::Lookup;
    town.KeyFields = u"X_IMiasto"_s;
    town.LookupDataSet = &towns;
    town.LookupKeyFields = u"X_I"_s;
    town.LookupResultField = u"Nazwa"_s;
    people.Open();
    people.Append();
    people[u"X_IMiasto"].SetAsInteger(5);
    people.Post();

    TDataSource source;
    source.SetDataSet(&people);
    form->resize(300, 300);
    auto *const grid = new TRDBGrid(form.get());
    grid->setGeometry(10, 120, 250, 150);
    grid->SetDataSource(&source);
    grid->show();
    grid->setFocus();
    QApplication::processEvents();
    grid->SetSelectedIndex(1);
    QTest::keyClick(grid, Qt::Key_F2);
    auto *const list = grid->findChild<QComboBox *>();
    ASSERT_TRUE(list);
    towns.First();
    towns.Delete(); // the list has it still
    read();
    list->showPopup();
    EXPECT_EQ(read()->code, FormNews::list);
    EXPECT_EQ(payload(),
              "-1;-1;Lookup;2;5\r\n<ITEMS>\r\nK\xEAty, wie\x9C;5\r\n\xA3\xF3\x64\x9F;8\r\n</ITEMS>\r\n");
    tell(itemChosen, 1);
    EXPECT_EQ(people[u"X_IMiasto"].AsInteger(), 8);
    EXPECT_EQ(town.AsString(), u"Łódź");
    form->hide();
    source.SetDataSet(nullptr);
    delete grid;
}

TEST_F(SeenAtOnce, AGridFeelsMouseAndKeys) {
    TADODataSet people;
    people.AddField(TFieldType::String, u"Imie"_s, 20);
    people.Open();
    people.Append();
    people[u"Imie"].SetAsString(u"Ewa"_s);
    people.Post();
    TDataSource source;
    source.SetDataSet(&people);
    form->resize(300, 300);
    TRDBGrid grid(form.get());
    grid.setGeometry(10, 120, 250, 150);
    grid.SetDataSource(&source);
    grid.setContextMenuPolicy(Qt::CustomContextMenu);
    int menus = 0;
    QObject::connect(&grid, &QWidget::customContextMenuRequested, &grid, [&] { ++menus; });
    grid.show();
    grid.setFocus();
    QApplication::processEvents();
    tell(mouseMoved, at(50, 125));
    EXPECT_EQ(grid.MouseOverTitle, 1);
    tell(rightPressed, at(50, 145));
    tell(rightReleased, at(50, 145));
    QApplication::processEvents();
    EXPECT_EQ(menus, 1);

    people.Edit();
    tell(keyPressed, -5, 0x1500001); // no key
    QApplication::processEvents();
    EXPECT_TRUE(people.Editing());
    tell(characterTyped, 27); // Escape
    QApplication::processEvents();
    EXPECT_FALSE(people.Editing());
    source.SetDataSet(nullptr);
}

TEST_F(SeenAtOnce, AMenuIsShownWithItsSubmenus) {
    QMenu menu(form.get());
    QAction *const print = menu.addAction(u"&Drukuj; teraz"_s);
    menu.addAction(u"Ukryte"_s)->setVisible(false);
    QAction *const sorted = menu.addMenu(u"Sortuj"_s)->addAction(u"Nazwisko"_s);
    sorted->setCheckable(true);
    sorted->setChecked(true);
    print->setEnabled(false);
    int chosen = 0;
    for (QAction *item : {print, sorted})
        QObject::connect(item, &QAction::triggered, form.get(), [&] { ++chosen; });

    tell(publishMenuMessage, asParameter(menu));
    EXPECT_EQ(read()->code, FormNews::menu);
    EXPECT_EQ(
        payload(),
        QString(u"&Drukuj, teraz;0;0;%1\r\nSortuj;-1;0;%2\r\n<SUB>\r\nNazwisko;-1;-1;%3\r\n</SUB>\r\n"_s)
            .arg(commandOf(*print))
            .arg(commandOf(*menu.actions().back()))
            .arg(commandOf(*sorted))
            .toLatin1());
    tell(commandChosen, commandOf(*print));
    EXPECT_EQ(chosen, 0);
    tell(commandChosen, commandOf(*sorted));
    EXPECT_EQ(chosen, 1);
    tell(publishMenuMessage, 12345); // no menu
    EXPECT_FALSE(read());
}

TEST_F(SeenAtOnce, AMenuThatOpensByItselfIsShownToo) {
    const auto openMenuOfName = [&]() -> QMenu * {
        tell(rightPressed, at(40, 30));
        tell(rightReleased, at(40, 30));
        const bool isShown = QTest::qWaitFor([&] {
            const auto news = read();
            return news && news->code == FormNews::menu;
        });
        return isShown ? qobject_cast<QMenu *>(QApplication::activePopupWidget()) : nullptr;
    };
    form->name.setText(u"Ewa"_s);
    const QPointer<QMenu> first = openMenuOfName();
    ASSERT_TRUE(first);
    tell(commandChosen, commandOf(*first->actions().back())); // selects all
    EXPECT_EQ(form->name.selectedText(), u"Ewa");
    EXPECT_FALSE(QApplication::activePopupWidget());

    ASSERT_TRUE(openMenuOfName());
    tell(characterTyped, 't'); // would cut in the menu
    QApplication::processEvents();
    EXPECT_EQ(form->name.text(), u"t");
}

TEST_F(SeenAtOnce, AFileIsChosenOnTheHostsSide) {
    auto *const file = new TFileNameEdit(form.get());
    file->setObjectName(u"edtFile"_s);
    file->setGeometry(100, 80, 100, 21);
    file->Filter = u"Teksty|*.txt"_s;
    file->setText(u"stary"_s);
    file->EditButtonClick();
    const auto wanted = read();
    EXPECT_EQ(wanted->code, FormNews::fileWanted);
    EXPECT_EQ(wanted->name + wanted->caption, u"edtFileTeksty|*.txt");
    EXPECT_EQ(QPoint(wanted->left, wanted->top), QPoint(98, 78));
    tell(fileNameChosen, asParameter(u"C:\\nowy.txt"_s));
    tell(fileNameChosen, 0x7FFF'0000'1234); // nobody has left a text there
    EXPECT_EQ(file->text(), u"C:\\nowy.txt");
}

TEST_F(SeenAtOnce, WhatPeopleCannotChangeAHostCannotEither) {
    TRDateTimePicker date(form.get());
    TFileNameEdit file(form.get());
    file.setText(u"C:\\stary.txt"_s);
    date.setEnabled(false);
    file.setReadOnly(true);
    tell(publishDateMessage, asParameter(date));
    tell(dateChosen, 45'000);
    tell(publishFileNameMessage, asParameter(file));
    EXPECT_EQ(date.DateTime(), 0);
    EXPECT_EQ(file.text(), u"C:\\stary.txt");
    date.setEnabled(true);
    tell(dateChosen, 45'000);
    EXPECT_EQ(date.DateTime(), 45'000);
}

TEST_F(SeenAtOnce, WhatIsQueuedCannotReachBeyondAPersonsMeans) {
    int ownMessages = 0, clicks = 0;
    constexpr int ofTheProgram = 9994;
    form->answer(ofTheProgram, [&](qint64, qint64) { return ++ownMessages; });
    form->save.OnClick = [&](QObject &) { ++clicks; };
    const std::vector<std::array<int, 3>> click = {
        {ofTheProgram, 0, 0}, {mousePressed, at(30, 90), 1}, {mouseReleased, at(30, 90), 0}};
    const auto settled = [&] { // the queue was emptied, and what came out of it is done
        const auto block =
            SharedMemory::open(u"RCMessage%1%2"_s.arg(mainSessionNum).arg(handleOf(*form)), 4096);
        ASSERT_TRUE(QTest::qWaitFor([&] { return qFromLittleEndian<qint32>(block->data()) == 0; }));
        QTest::qWait(20);
    };
    {
        QDialog question(form.get());
        question.setModal(true);
        question.show();
        queue(handleOf(*form), click);
        settled();
        EXPECT_EQ(clicks, 0); // the window waits for an answer
    }
    queue(handleOf(*form), click);
    EXPECT_TRUE(QTest::qWaitFor([&] { return clicks == 1; }));
    EXPECT_EQ(ownMessages, 0);
}

TEST_F(SeenAtOnce, HintsAppearAndGoWithTheMouse) {
    mainRCHint = true;
    tell(mouseMoved, at(30, 90));
    QApplication::processEvents();
    const auto shown = read();
    EXPECT_EQ(shown->code, FormNews::hint);
    EXPECT_EQ(shown->caption, u"Zapisuje");
    EXPECT_EQ(QPoint(shown->left, shown->top), QPoint(30, 90));
    tell(mouseMoved, at(30, 30));
    QApplication::processEvents();
    EXPECT_EQ(read()->width, -1);
}

TEST_F(SeenAtOnce, AClickActivatesItsWindow) {
    const auto other = TXForm::Create<PersonForm>();
    other->show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(other.get()));
    tell(mousePressed, at(30, 60), 1); // into the list's edit
    tell(mouseReleased, at(30, 60));
    EXPECT_TRUE(QTest::qWaitFor([&] { return form->town.hasFocus(); }));
    EXPECT_FALSE(other->isActiveWindow());
}
