#include "register.h"

#include <filesystem>
#include <iostream>
#include <stdexcept>

namespace {

// The library copies a text whole. This is room for the longest message or value that this host reads.
constexpr size_t longestText = 65'536;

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

void require(bool succeeded) {
    if (!succeeded)
        throw std::runtime_error(lastError());
}

Register::Register(const char16_t *name, const char16_t *condition)
    : Register(OpenTableEx(name, false, condition)) {}

Register::Register(int32_t opened) : handle(opened) { require(handle != 0); }

int Register::add(Values values) const {
    require(TableInsert(handle));
    store(values);
    return GetTableFieldAsInteger(handle, u"X_I");
}

void Register::change(Values values) const {
    require(TableEdit(handle));
    store(values);
}

void Register::store(Values values) const {
    for (const auto &[field, value] : values) {
        if (const int *number = std::get_if<int>(&value))
            require(SetTableFieldAsInteger(handle, field, *number));
        else if (const Bytes *bytes = std::get_if<Bytes>(&value))
            require(SetTableFieldAsBytes(handle, field, bytes->data()));
        else
            require(SetTableFieldAsString(handle, field, std::get<std::u16string>(value).c_str()));
    }
    require(TablePost(handle));
}

void Register::goTo(const char16_t *field, const char16_t *text) const {
    require(TableLocate(handle, field, {.type = DADEVE_TEXT, .value = {.text = text}}, false));
}

void Register::print(std::initializer_list<const char16_t *> fields) const {
    constexpr size_t columnWidth = 16;
    for (TableFirst(handle); !TableEOF(handle); TableNext(handle)) {
        std::u16string line = u"    ";
        for (const char16_t *field : fields) {
            std::u16string text = textOf(GetTableFieldAsString, handle, field);
            text.resize(std::max(text.size() + 1, columnWidth), u' ');
            line += text;
        }
        std::cout << utf8(line.erase(line.find_last_not_of(u' ') + 1)) << '\n';
    }
}
