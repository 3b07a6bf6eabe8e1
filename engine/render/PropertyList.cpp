/*
 * Looks up values in an XML property list, where each key element is followed by the element of
 * its value. The constructor parses the text once; a Dictionary is only a pointer into that
 * document, so it must not outlive the PropertyList. Lookups go through find(), and an empty
 * Dictionary answers them with defaults, so nested lookups need no checks between.
 */
#include "engine/render/PropertyList.h"

#include <tinyxml2.h>

#include <charconv>
#include <cmath>
#include <cstring>
#include <string_view>

#include "engine/base/Log.h"
#include "engine/storage/Files.h"

namespace engine {

PropertyList::PropertyList(const std::string& path) : _document(std::make_unique<tinyxml2::XMLDocument>()) {
    const auto text = Files::getInstance()->readText(path);
    if (!text)
        LOG_ERROR("There is no list %s", path.c_str());
    else if (_document->Parse(text->data(), text->size()) != tinyxml2::XML_SUCCESS || !getRoot())
        LOG_ERROR("The list %s is broken", path.c_str());
}

// Defined here because the header only declares XMLDocument, and unique_ptr needs the whole type
// to delete it.
PropertyList::~PropertyList() = default;

// After a failed parse the document may hold a part of the tree, so the error is asked first.
PropertyList::Dictionary PropertyList::getRoot() const {
    const tinyxml2::XMLElement* plist = _document->Error() ? nullptr : _document->RootElement();
    return Dictionary(plist ? plist->FirstChildElement("dict") : nullptr);
}

// Searches from the front, so the first of two equal keys wins. Keys without text are passed over.
const tinyxml2::XMLElement* PropertyList::Dictionary::find(const char* name) const {
    const tinyxml2::XMLElement* key = _element ? _element->FirstChildElement("key") : nullptr;
    while (key && !(key->GetText() && std::strcmp(key->GetText(), name) == 0)) key = key->NextSiblingElement("key");
    return key ? key->NextSiblingElement() : nullptr;
}

std::string PropertyList::Dictionary::getText(const char* key) const {
    const tinyxml2::XMLElement* value = find(key);
    return value && value->GetText() ? value->GetText() : "";
}

float PropertyList::Dictionary::getFloat(const char* key, float fallback) const {
    const tinyxml2::XMLElement* value = find(key);
    const std::string_view text = value && value->GetText() ? value->GetText() : "";
    float number = 0;
    // Reads as far as the number goes: "12px" gives 12, while "+5" or an empty text gives the
    // fallback. "inf" and "nan" are read without an error, hence the test for a finite number.
    const auto read = std::from_chars(text.data(), text.data() + text.size(), number);
    return read.ec == std::errc() && std::isfinite(number) ? number : fallback;
}

int PropertyList::Dictionary::getInt(const char* key, int fallback) const {
    constexpr float LARGEST = 1e6f;
    const float number = getFloat(key, static_cast<float>(fallback));
    // Fractions are cut off, so "3.9" gives 3. Up to the limit a float holds whole numbers exactly
    // and the cast cannot overflow; beyond it the untouched integer fallback is returned.
    return std::abs(number) <= LARGEST ? static_cast<int>(number) : fallback;
}

bool PropertyList::Dictionary::getBool(const char* key) const {
    const tinyxml2::XMLElement* value = find(key);
    // The element's name is the value: a string element with the text "true" counts as false.
    return value && std::strcmp(value->Name(), "true") == 0;
}

PropertyList::Dictionary PropertyList::Dictionary::getDictionary(const char* key) const {
    const tinyxml2::XMLElement* value = find(key);
    return Dictionary(value && std::strcmp(value->Name(), "dict") == 0 ? value : nullptr);
}

void PropertyList::Dictionary::forEachDictionary(
    const std::function<void(const char* key, const Dictionary&)>& function) const {
    const tinyxml2::XMLElement* key = _element ? _element->FirstChildElement("key") : nullptr;
    // Goes in the order of the document and skips values of other kinds. Unlike find(), it passes
    // on equal keys each time.
    for (; key; key = key->NextSiblingElement("key")) {
        const tinyxml2::XMLElement* value = key->NextSiblingElement();
        if (key->GetText() && value && std::strcmp(value->Name(), "dict") == 0)
            function(key->GetText(), Dictionary(value));
    }
}

}  // namespace engine
