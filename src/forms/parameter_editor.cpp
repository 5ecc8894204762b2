#include "forms/parameter_editor.h"

#include "forms/check_combo_edit.h"
#include "forms/combo_box.h"
#include "forms/control_values.h"
#include "forms/parameter_options.h"
#include "foundation/lib_screen.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/system_field.h"
#include "platform/system/window_messages.h"

#include <QKeyEvent>
#include <QLabel>
#include <QPointer>

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

void tellListOfFields(int message, qint64 wParam = 0, qint64 lParam = 0) {
    if (MmDM)
        sendWindowMessage(MmDM->PolaSysT->_LFormHandle, message, wParam, lParam);
}

QFont regularFont() {
    constexpr int size = 8;
    QFont font(MainVar::mainFontName);
    font.setPointSize(std::max(1, int(std::nearbyint(size * MainVar::mainMagnifier))));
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
        QString shown;
    };

    void EndPaint();
    QWidget *newControl(const Row &row, QWidget &parent);
    QWidget *newComboBox(const Row &row, QWidget &parent);
    void changed() const;

    const TPrzodek &field;
    std::vector<Row> rows; // empty while the controls go, which is nothing to tell of
};

void ParameterEditor::Paint(QWidget &Parent) {
    int top = Lib::Spp(58);
    for (int number = TPrzodek::firstParameterRow; number < field.ile_pol(); ++number) {
        const TPole &parameter = field.rows()[size_t(number)];
        Row row{number, ParameterOptions(*parameter.key), {}, {}, {}};
        row.shown = row.options.shown(parameter.wartosc.text());
        auto *const label = new QLabel(parameter.nazwa.toString(), &Parent);
        label->setAlignment(Qt::AlignRight);
        row.tekst = label;
        row.tekst->setGeometry(Lib::Spp(1), top + Lib::Spp(3), Lib::Spp(183), Lib::Spp(17));
        row.control = newControl(row, Parent);
        row.control->setGeometry(Lib::Spp(189), top, Lib::Spp(75), Lib::Spp(20));
        setTag(*row.control, number);
        rows.push_back(std::move(row));
        top += Lib::Spp(20);
    }
    for (const Row &row : rows)
        for (QWidget *part : {row.tekst.data(), row.control.data()}) {
            part->setFont(regularFont());
            part->lower();
            part->show();
        }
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
    edit->setText(row.shown);
    edit->setToolTip(row.shown);
    edit->installEventFilter(this);
    connect(edit, &QLineEdit::textChanged, this, &ParameterEditor::changed);
    return edit;
}

QWidget *ParameterEditor::newComboBox(const Row &row, QWidget &parent) {
    auto *const combo = new TRComboBox(&parent);
    combo->SetItems(row.options.items);
    combo->setCurrentIndex(int(row.options.items.indexOf(row.shown)));
    combo->OnBeforeDropDown = [combo](QObject &) {
        tellListOfFields(parameterDropsDownMessage, asParameter(*combo));
    };
    combo->installEventFilter(this);
    combo->lineEdit()->installEventFilter(this); // it has the double clicks
    connect(combo, &QComboBox::currentTextChanged, this, &ParameterEditor::changed);
    return combo;
}

// An event of one of the controls may lead here, so they go later.
void ParameterEditor::EndPaint() {
    for (const Row &row : std::exchange(rows, {}))
        for (QWidget *part : {row.tekst.data(), row.control.data()})
            if (part) {
                part->hide();
                part->deleteLater();
            }
}

void ParameterEditor::changed() const {
    if (!rows.empty())
        tellListOfFields(parameterChangedMessage);
}

bool ParameterEditor::eventFilter(QObject *watched, QEvent *event) {
    if (rows.empty())
        return false;
    if (event->type() == QEvent::KeyPress) {
        const auto &key = static_cast<QKeyEvent &>(*event);
        tellListOfFields(parameterKeyMessage, key.key(), heldKeys(key.modifiers()));
    } else if (event->type() == QEvent::FocusIn) {
        tellListOfFields(parameterEnteredMessage);
    } else if (event->type() == QEvent::MouseButtonDblClick) {
        const auto row = std::ranges::find(rows, watched->parent(), &Row::control);
        if (row == rows.end() || row->options.kind != ParameterKind::yesNo)
            return false;
        const qsizetype place = row->options.items.indexOf(textOfControl(*row->control));
        if (place < 0)
            changed();
        else
            setTextOfControl(*row->control, row->options.items[1 - place]);
    }
    return false;
}

// What nobody has touched stays, as the field may have got another value since.
std::optional<QString> ParameterEditor::entered(int number) {
    const auto row = std::ranges::find(rows, number, &Row::number);
    if (row == rows.end() || !row->control)
        return std::nullopt;
    const QString text = textOfControl(*row->control);
    const bool isTyped =
        row->options.kind == ParameterKind::amount || row->options.kind == ParameterKind::letters;
    if (isTyped && text == row->shown)
        return std::nullopt;
    if (const auto value = row->options.valueOf(text, integerOfControl(*row->control))) {
        row->shown = text;
        return value;
    }
    const TPole &parameter = field.rows()[size_t(number)];
    row->shown = row->options.shown(parameter.wartosc.text());
    setTextOfControl(*row->control, row->shown);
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
