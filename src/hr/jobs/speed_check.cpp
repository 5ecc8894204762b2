#include "hr/jobs/speed_check.h"

#include "foundation/main_var.h"
#include "foundation/whole_file.h"
#include "platform/system/exception.h"
#include "platform/system/finally.h"
#include "platform/system/system_path.h"

#include <QElapsedTimer>
#include <QFile>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

constexpr int blockSize = 2048, blocksOfLargeFile = 64;
constexpr int passes = 4, openingCount = 64;

// It is made once; what it holds doesn't matter.
QString fileOfBlocks(const QString &name, int blocks) {
    const QString path = MainVar::mainTempDirectory + u'\\' + name;
    if (!QFile::exists(systemPath(path)))
        writeWholeFile(path, QByteArray(blocks * blockSize, '\1'));
    return path;
}

quint32 millisecondsOf(const std::function<void()> &work) {
    QElapsedTimer clock;
    clock.start();
    work();
    return quint32(clock.elapsed());
}

} // namespace

DatabaseSpeed DatabaseSpeed::of(double writing, double reading, double openings) {
    const auto megabits = [](double time) { return time > 0 ? 2 / (time / 1000) : 0; };
    DatabaseSpeed speed = {.read = megabits(reading), .write = megabits(writing)};
    speed.delay = (openings - reading) / openingCount / 4;
    if (speed.delay < 0)
        speed.delay = speed.flow = -1;
    else if (speed.delay > 0)
        speed.flow = std::min((speed.read + speed.write) / speed.delay / 256 * 100, 100.0);
    return speed;
}

void SpeedCheck::CheckSpeed(double &_read, double &_write, double &_delay, double &_flow) {
    try {
        const DatabaseSpeed speed = measure();
        _read = speed.read;
        _write = speed.write;
        _delay = speed.delay;
        _flow = speed.flow;
    } catch (const Exception &) {
        // Whoever only wants to know the speed need not hear of it.
    }
}

DatabaseSpeed SpeedCheck::measure() {
    const QScopedValueRollback noUpkeep(MainVar::ForceCreate, false);
    const QScopedValueRollback noTrace(MainVar::mainDiagnostics, false);
    const QScopedValueRollback noHandler(CheckT->DisableAfterOpenEvent, true);
    const QString small = fileOfBlocks(u"lcheck.bin"_s, 1);
    const QString large = fileOfBlocks(u"check.bin"_s, blocksOfLargeFile);
    CheckT->Close();
    CheckT->CreateTable(true);

    double writing = 0, reading = 0;
    for (int pass = 0; pass < passes; ++pass) {
        if (const quint32 time = store(large); time > 0)
            OldStart1 = time;
        if (const quint32 time = open(); time > 0)
            OldStart2 = time;
        writing += OldStart1;
        reading += OldStart2;
    }
    store(small);
    const quint32 opening = millisecondsOf([this] {
        for (int i = 0; i < openingCount; ++i)
            open();
    });
    return DatabaseSpeed::of(writing / passes, reading / passes, opening);
}

quint32 SpeedCheck::store(const QString &file) {
    CheckT->EmptyTable();
    CheckT->Open();
    const Finally close([this] { CheckT->Close(); });
    const bool disabled = CheckT->GetDisableEvents();
    const Finally enableAgain([&] { CheckT->SetEnableEvents(disabled); });
    CheckT->Insert();
    const Finally leaveNothingHalfDone([this] { CheckT->Cancel(); });
    dynamic_cast<TBlobField &>(CheckT[u"X_M"]).LoadFromFile(file);
    return millisecondsOf([this] { CheckT->Post(); });
}

quint32 SpeedCheck::open() {
    const quint32 time = millisecondsOf([this] { CheckT->Open(); });
    CheckT->Close();
    return time;
}
