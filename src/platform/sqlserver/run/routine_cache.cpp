#include "platform/sqlserver/run/routine_cache.h"

#include "platform/sqlserver/run/routine.h"
#include "platform/sqlserver/syntax/parser.h"

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

constexpr qsizetype mostRecentBatches = 500;
// What is longer is a script that runs once, or a SELECT that decodes its columns letter by letter. Such a
// one is kept, but counts as a batch for each of its pieces.
constexpr qsizetype longestUsualBatch = 50'000, pieceOfLongSelect = 2'000;

} // namespace

std::shared_ptr<Routine> RoutineCache::batch(const QString &text, bool quotedIdentifiers,
                                             const QString &parameters) {
    const auto parsed = [&] {
        return std::make_shared<Routine>(
            syntax::parseBatch(text, {quotedIdentifiers}),
            parameters.isEmpty() ? nullptr
                                 : syntax::parseBatch(u"CREATE PROC p "_s + parameters + u"\nAS"_s));
    };
    const bool isLong = text.size() > longestUsualBatch;
    if (!quotedIdentifiers || (isLong && !text.startsWith(u"SELECT", Qt::CaseInsensitive)))
        return parsed();

    // No sound batch begins with "@", so the two kinds of key never meet.
    const QString key = parameters.isEmpty() ? text : u"@%1:"_s.arg(parameters.size()) + parameters + text;
    if (const auto found = recentBatches.constFind(key); found != recentBatches.cend())
        return *found;
    std::shared_ptr<Routine> routine = olderBatches.take(key);
    if (!routine)
        routine = parsed();
    if (recentCount >= mostRecentBatches) {
        olderBatches = std::exchange(recentBatches, {});
        recentCount = 0;
    }
    recentCount += isLong ? text.size() / pieceOfLongSelect : 1;
    recentBatches.insert(key, routine);
    return routine;
}

std::optional<qint64> RoutineCache::find(const ObjectName &name, Module::Kind kind) {
    const std::shared_ptr<const Module> module = catalog.module(name);
    if (!module || module->kind != kind)
        return {};
    const std::pair key{module->database, module->name};
    const qint64 number = moduleNumbers.value(key, qint64(modules.size()));
    const bool known = number < qint64(modules.size());
    if (known && stored(number)->script->text == module->text)
        return number;

    auto routine =
        std::make_shared<Routine>(syntax::parseBatch(module->text), module->database, module->name);
    if (!known) {
        moduleNumbers.insert(key, number);
        modules.emplace_back();
    }
    modules[size_t(number)] = std::move(routine);
    return number;
}

} // namespace sqlserver
