#include "forms/messages/detail_error_form.h"

#include "foundation/main_var.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int memoHeight = 90;

constexpr InLanguages captionOfDetails = {u"Błąd", u"Error", u"", u"", u"", u"Błąd"},
                      withDetails = {u"Szczegóły >>", u"Details >>",   u"Szczegóły >>",
                                     u"Szczegóły >>", u"Szczegóły >>", u"Szczegóły >>"},
                      withoutDetails = {u"<< Bez szczegółów", u"<< No details",     u"<< Bez szczegółów",
                                        u"<< Bez szczegółów", u"<< Bez szczegółów", u"<< Bez szczegółów"};

// Sizes follow the letters, as those of a standard dialog do.
struct DialogUnits {
    explicit DialogUnits(const QFontMetrics &font)
        : x(font.horizontalAdvance(u"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz"_s) / 52),
          y(font.height()) {}
    int wide(int units) const { return units * x / 4; }
    int high(int units) const { return units * y / 8; }
    const int x, y;
};

} // namespace

TDetailErrF::TDetailErrF() : TXForm(u"DetailErrF"_s) {
    setWindowTitle(captionOfDetails[0].toString());
    OkBtn.setText(u"&OK"_s);
    OkBtn.setDefault(true);
    OkBtn.OnClick = [this](QObject &) { done(QDialog::Accepted); };
    DetailsBtn.OnClick = [this](QObject &) { showDetails(Memo.isHidden()); };
    Memo.setReadOnly(true);
}

int TDetailErrF::MyShowModal(const QString &_Msg, const QString &_DetailMsg, bool _Wrn) {
    Msg = _Msg;
    Wrn = _Wrn;
    Memo.setPlainText(_DetailMsg);
    return ShowModal();
}

void TDetailErrF::DoShow() {
    TXForm::DoShow();
    const QSize former = size();
    if (Wrn)
        setWindowTitle(u"Ostrzeżenie"_s);
    else if (windowTitle() == captionOfDetails[0])
        setWindowTitle(inLanguage(captionOfDetails));
    setIcon(Image, Wrn ? QStyle::SP_MessageBoxWarning : QStyle::SP_MessageBoxCritical);

    const DialogUnits units(fontMetrics());
    const int side = units.wide(8), top = units.high(8), gap = units.wide(10), below = units.high(10);
    const int buttonWidth = units.wide(80), buttonHeight = units.high(14);
    MsgLbl.resize(0, 0);
    fitToText(*this, MsgLbl, Msg);
    const int textHeight = std::max(messageIcon, MsgLbl.height());
    Image.setGeometry(side, top, messageIcon, messageIcon);
    MsgLbl.move(side + messageIcon + gap, top + (textHeight - MsgLbl.height()) / 2);

    closedHeight = textHeight + buttonHeight + below + 2 * top;
    const int inner = std::max(2 * buttonWidth + 3 * side, 2 * side + messageIcon + gap + MsgLbl.width());
    setFixedWidth(QSize(inner, 0).grownBy(contentsMargins()).width());
    const int between = (inner - 2 * buttonWidth) / 3, row = textHeight + top + below;
    DetailsBtn.setGeometry(between, row, buttonWidth, buttonHeight);
    OkBtn.setGeometry(inner - buttonWidth - between, row, buttonWidth, buttonHeight);
    Memo.setGeometry(side, row + buttonHeight + below, inner - 2 * side, memoHeight);
    showDetails(false);
    keepMiddle(*this, former);
    if (!MainVar::mainRC)
        OkBtn.setFocus();
}

void TDetailErrF::showDetails(bool areOpen) {
    DetailsBtn.setText(inLanguage(areOpen ? withoutDetails : withDetails));
    Memo.setVisible(areOpen);
    const int inner = areOpen ? Memo.geometry().bottom() + DialogUnits(fontMetrics()).high(8) : closedHeight;
    setFixedHeight(QSize(0, inner).grownBy(contentsMargins()).height());
}
