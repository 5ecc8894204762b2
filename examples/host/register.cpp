/*
 * Wraps the library's table functions so that a failed call becomes an exception with the
 * library's own reason, and texts become standard strings. A Register opens its table once and
 * keeps the handle. Writing begins a row, sets its fields and posts it, or cancels it if anything
 * fails; reading takes the row at which the table stands.
 */
#include "register.h"

#include <filesystem>
#include <iostream>
#include <stdexcept>

namespace {

// The library copies a text whole. This is room for the longest message or value that this host reads.
constexpr size_t longestText = 65'536;

// Serves functions whose last parameter is the buffer to fill. Returning c_str() ends the string
// at its first null character, so the caller does not get all 65,536 characters.
template <typename Function, typename... Arguments>
std::u16string textOf(Function function, Arguments... arguments) {
    std::u16string buffer(longestText, u'\0');
    function(arguments..., buffer.data());
    return buffer.c_str();
}

} // namespace

std::string utf8(std::u16string_view text) { return std::filesystem::path(text).string(); }
std::u16string utf16(const std::string &text) { return std::filesystem::path(text).u16string(); }

std::string lastError() { return utf8(textOf(GetLastError)); }

// Has to follow the call it judges directly, since the reason is the library's last error and
// another call could replace it.
void require(bool succeeded) {
    if (!succeeded)
        throw std::runtime_error(lastError());
}

// Judges by the text alone: an empty one means success, one that ends in "(Ostrzeżenie)" is
// printed, and any other is thrown.
void requireDone() {
    const std::string reason = lastError();
    if (reason.ends_with("(Ostrzeżenie)"))
        std::cout << "    " << reason << '\n';
    else if (!reason.empty())
        throw std::runtime_error(reason);
}

Register::Register(const char16_t *name) : handle(OpenTable(name, false)) { require(handle != 0); }

int Register::add(const Values &values) const {
    require(TableInsert(handle));
    store(values);
    // Read after the post, while the new row is still the current one.
    return GetTableFieldAsInteger(handle, u"X_I");
}

// Changes the row at which the table stands, so callers move there first.
void Register::change(const Values &values) const {
    require(TableEdit(handle));
    store(values);
}

void Register::store(const Values &values) const {
    try {
        set(values);
        require(TablePost(handle));
    } catch (...) {
        TableCancel(handle); // the next move would store what was set before
        throw;
    }
}

// The type held by the variant picks the setter, so 3'000 is stored as an integer and 3'000.0 as a
// float.
void Register::set(const Values &values) const {
    for (const auto &[field, value] : values) {
        const char16_t *name = field.c_str();
        if (const bool *flag = std::get_if<bool>(&value))
            require(SetTableFieldAsBoolean(handle, name, *flag));
        else if (const int *number = std::get_if<int>(&value))
            require(SetTableFieldAsInteger(handle, name, *number));
        else if (const double *amount = std::get_if<double>(&value))
            require(SetTableFieldAsFloat(handle, name, *amount));
        else
            require(SetTableFieldAsString(handle, name, std::get<std::u16string>(value).c_str()));
    }
}

void Register::goTo(const char16_t *field, const char16_t *text) const {
    require(TableLocate(handle, field, {.type = DADEVE_TEXT, .value = {.text = text}}, false));
}

std::u16string Register::text(const char16_t *field) const {
    return textOf(GetTableFieldAsString, handle, field);
}

void Register::print(std::initializer_list<const char16_t *> fields) const {
    constexpr size_t columnWidth = 16;
    for (TableFirst(handle); !TableEOF(handle); TableNext(handle)) {
        std::u16string line = u"    ";
        for (const char16_t *field : fields) {
            std::u16string value = text(field);
            // A value of 16 characters or more still gets one blank behind it, so that it does not
            // run into the next.
            value.resize(std::max(value.size() + 1, columnWidth), u' ');
            line += value;
        }
        // Cuts the padding at the end. In a line of blanks alone nothing is found, npos + 1 is 0,
        // and the whole line is erased.
        std::cout << utf8(line.erase(line.find_last_not_of(u' ') + 1)) << '\n';
    }
}
