#include "personnel/contracts/title_codes.h"

#include "personnel/contracts/contract_kinds.h"

using namespace Qt::StringLiterals;

QString titleOfWorker(int workerKind) {
    switch (workerKind) {
    case WorkerKind::whiteCollar:
    case WorkerKind::blueCollar:
        return u"0110"_s;
    case WorkerKind::juvenileFirstYear:
    case WorkerKind::juvenileSecondYear:
    case WorkerKind::juvenileThirdYear:
        return u"0120"_s;
    case WorkerKind::outworker:
        return u"0200"_s;
    case WorkerKind::cooperativeFarmer:
        return u"0310"_s;
    case WorkerKind::convict:
        return u"0800"_s;
    default:
        return u"5000"_s;
    }
}

QString titleEnding(int pensionRight, int disabilityDegree) {
    const auto digit = [](QStringView byCode, int code) {
        return code >= 0 && code < byCode.size() ? byCode[code] : QChar(u'0');
    };
    // None, a disability pension, an old-age pension; none, severe, moderate, light.
    return QString(digit(u"021", pensionRight)) + digit(u"0321", disabilityDegree);
}
