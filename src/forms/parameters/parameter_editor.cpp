#include "forms/parameters/parameter_editor.h"

#include "forms/addons/control_values.h"
#include "forms/controls/check_combo_edit.h"
#include "forms/controls/combo_box.h"
#include "forms/fitting.h"
#include "forms/parameters/parameter_options.h"
#include "forms/x_form.h"
#include "foundation/lib_screen.h"
#include "foundation/messages.h"
#include "foundation/window_message_numbers.h"
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/system_field.h"
#include "platform/system/window_messages.h"

#include <QKeyEvent>
#include <QLabel>
#include <QPointer>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

void tellListOfFields(int message, qint64 wParam = 0, qint64 lParam = 0) {
    if (MmDM)
        sendWindowMessage(MmDM->PolaSysT->_LFormHandle, message, wParam, lParam);
}

void PolaSysTOnKeyDown(const QKeyEvent &key) {
    tellListOfFields(parameterKeyMessage, keyNumber(key.key()), heldKeys(key.modifiers()));
}
void PolaSysTOnEnter() { tellListOfFields(parameterEnteredMessage); }
void PolaSysTBeforeDropDown(const QWidget &control) {
    tellListOfFields(parameterDropsDownMessage, asParameter(control));
}

// Labels and controls have fixed widths, and the machine's font may be a wide one.
QFont fontFor(const QStringList &texts, int room) {
    constexpr int unchanged = 100;
    QFont font = interfaceFont();
    const auto widest = [&] {
        int width = room;
        for (const QString &text : texts)
            width = std::max(width, QFontMetrics(font).horizontalAdvance(text));
        return width;
    };
    font.setStretch(unchanged * room / widest());
    constexpr double step = 0.25;
    while (widest() > room && font.pointSizeF() > 2 * step) // not every font can be made as narrow as that
        font.setPointSizeF(font.pointSizeF() - step);
    return font;
}

class ParameterEditor : public QObject, public FieldEditor {
public:
    explicit ParameterEditor(const TPrzodek &field) : field(field) {}
    ~ParameterEditor() override { EndPaint(); }

    void Paint(QWidget &Parent);
    std::optional<QString> entered(int row) override;

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    // The host's window may take the controls along at any time.
    struct Row {
        int number;
        ParameterOptions options;
        QPointer<QWidget> tekst, control;
        std::optional<QString> untouched; // what the control says by itself
        bool isTouched = false;           // since then, if only to say the same again
    };

    void EndPaint();
    QWidget *newControl(const Row &row, QWidget &parent);
    QWidget *newComboBox(const Row &row, QWidget &parent);
    void show(Row &row);
    std::optional<QString> valueIn(const Row &row) const;
    void touch(int row);
    void PolaSysTOnChange() const;
    void PolaSysTOnDblClick(const QWidget *control) const;

    const TPrzodek &field;
    std::vector<Row> rows;
    bool isOpen = false; // else what happens to the controls is nothing to tell of
};

void ParameterEditor::Paint(QWidget &Parent) {
    int top = Lib::Spp(58);
    const int labelWidth = Lib::Spp(183), height = Lib::Spp(20);
    for (int number = TPrzodek::firstParameterRow; number < field.ile_pol(); ++number) {
        const TPole &parameter = field.rows()[size_t(number)];
        Row &row = rows.emplace_back(number, ParameterOptions(*parameter.key));
        const QString caption = parameter.nazwa.toString();
        auto *const label = new QLabel(caption, &Parent);
        label->setAlignment(Qt::AlignRight);
        label->setFont(fontFor({caption}, labelWidth));
        label->setGeometry(Lib::Spp(1), top + Lib::Spp(3), labelWidth, height - Lib::Spp(3));
        row.tekst = label;
        row.control = newControl(row, Parent);
        row.control->setGeometry(Lib::Spp(189), top, Lib::Spp(75), height);
        setTag(*row.control, number);
        show(row);
        top += height;
    }
    for (const Row &row : rows)
        for (QWidget *part : {row.tekst.data(), row.control.data()}) {
            part->lower();
            part->show();
        }
    if (auto *const form = dynamic_cast<TXForm *>(Parent.window()))
        form->watchControls(Parent);
    isOpen = true;
}

QWidget *ParameterEditor::newControl(const Row &row, QWidget &parent) {
    if (row.options.kind == ParameterKind::yesNo || row.options.kind == ParameterKind::choice)
        return newComboBox(row, parent);
    QLineEdit *edit = nullptr;
    if (row.options.kind == ParameterKind::letters) {
        auto *const check = new TRCheckComboEdit(&parent);
        check->ListaItems = row.options.items;
        check->ListaChars = row.options.letters;
        edit = check;
    } else {
        edit = new QLineEdit(&parent);
    }
    edit->setFont(fontFor({}, 1));
    edit->installEventFilter(this);
    connect(edit, &QLineEdit::textChanged, this, [this, number = row.number] { touch(number); });
    return edit;
}

QWidget *ParameterEditor::newComboBox(const Row &row, QWidget &parent) {
    auto *const combo = new TRComboBox(&parent);
    combo->setFont(fontFor(row.options.items, Lib::Spp(44))); // beside the arrow
    combo->SetItems(row.options.items);
    combo->OnBeforeDropDown = [combo](QObject &) { PolaSysTBeforeDropDown(*combo); };
    combo->installEventFilter(this);
    combo->lineEdit()->installEventFilter(this); // it has the double clicks
    connect(combo, &QComboBox::currentTextChanged, this, [this, number = row.number] { touch(number); });
    return combo;
}

void ParameterEditor::show(Row &row) {
    const QScopedValueRollback quiet(isOpen, false); // the user has changed nothing
    const QString value = field.rows()[size_t(row.number)].wartosc.text();
    if (auto *const combo = dynamic_cast<TRComboBox *>(row.control.data())) {
        combo->setCurrentIndex(row.options.placeOf(value));
        combo->setEditText(combo->itemText(combo->currentIndex())); // somebody may have typed over it
    } else {
        setTextOfControl(*row.control, value);
        row.control->setToolTip(value);
    }
    row.untouched = valueIn(row);
    row.isTouched = false;
}

std::optional<QString> ParameterEditor::valueIn(const Row &row) const {
    return row.options.valueOf(textOfControl(*row.control), integerOfControl(*row.control));
}

// An event of one of the controls may lead here, so they go later.
void ParameterEditor::EndPaint() {
    isOpen = false;
    for (const Row &row : rows)
        for (QWidget *part : {row.tekst.data(), row.control.data()})
            if (part) {
                part->hide();
                part->deleteLater();
            }
}

void ParameterEditor::touch(int number) {
    if (const auto row = std::ranges::find(rows, number, &Row::number); row != rows.end())
        row->isTouched = true;
    PolaSysTOnChange();
}

void ParameterEditor::PolaSysTOnChange() const {
    if (isOpen)
        tellListOfFields(parameterChangedMessage);
}

void ParameterEditor::PolaSysTOnDblClick(const QWidget *control) const {
    const auto row = std::ranges::find(rows, control, &Row::control);
    if (row == rows.end() || row->options.kind != ParameterKind::yesNo)
        return;
    const qsizetype place = row->options.items.indexOf(textOfControl(*row->control));
    if (place < 0)
        PolaSysTOnChange();
    else
        setTextOfControl(*row->control, row->options.items[1 - place]); // which is a change
}

bool ParameterEditor::eventFilter(QObject *watched, QEvent *event) {
    if (!isOpen)
        return false;
    if (event->type() == QEvent::KeyPress)
        PolaSysTOnKeyDown(static_cast<QKeyEvent &>(*event));
    else if (event->type() == QEvent::FocusIn)
        PolaSysTOnEnter();
    else if (event->type() == QEvent::MouseButtonDblClick)
        PolaSysTOnDblClick(qobject_cast<QWidget *>(watched->parent()));
    return false;
}

// What nobody has touched stays: the field may have got another value since, or one that can't be chosen now.
std::optional<QString> ParameterEditor::entered(int number) {
    const auto row = std::ranges::find(rows, number, &Row::number);
    if (row == rows.end() || !row->control)
        return std::nullopt;
    const TPole &parameter = field.rows()[size_t(number)];
    const std::optional<QString> value = valueIn(*row);
    const bool isTouched = row->isTouched || value != row->untouched;
    if (!isTouched && (!value || !parameter.wartosc.text().isEmpty()))
        return std::nullopt;
    if (value) {
        row->untouched = value;
        row->isTouched = false;
        return value;
    }
    show(*row);
    WarningMsg(u"Nieprawidłowa wartość w polu \"%1\". Dana nie została zapisana"_s.arg(parameter.nazwa));
    return std::nullopt;
}

} // namespace

void UstawPoleZGrida(QWidget &Parent, int indeks) {
    const TPrzodek &field = systemField(indeks);
    KasujPole();
    auto editor = std::make_unique<ParameterEditor>(field);
    editor->Paint(Parent);
    openEditor = std::move(editor);
    last_paint = indeks;
}
