#pragma once

#include <QElapsedTimer>
#include <QString>

// "Compile.txt" in the temporary folder: the steps of the position last computed, and how long each took.
// Lines are dropped while it is not open, which it only is with diagnostics on.
namespace diagnosticLog {

void open();
void close();
bool isOpen();
void write(const QString &line);

// Makes its line only when somebody will read it: steps are counted in microseconds.
class Stopwatch {
public:
    Stopwatch() {
        if (isOpen())
            timer.start();
    }
    template <typename MakeLabel>
    void stop(MakeLabel label) const {
        if (timer.isValid())
            write(label() + QStringLiteral(" : ") + QString::number(timer.elapsed()));
    }

private:
    QElapsedTimer timer;
};

template <typename Work>
void timed(const char16_t *label, Work work) {
    const Stopwatch watch;
    work();
    watch.stop([label] { return QString::fromUtf16(label); });
}

} // namespace diagnosticLog
