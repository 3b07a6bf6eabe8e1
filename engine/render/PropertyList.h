#pragma once

#include <tinyxml2.h>

#include <string>
#include <string_view>

namespace engine {

// An XML property list, read in place: dictionaries of texts, numbers, truth values and further dictionaries. Whatever
// is missing or of another kind gives the default.
class PropertyList {
public:
    // Empty, with one log line, when the file is missing or broken.
    explicit PropertyList(const std::string& path);

    class Dictionary {
    public:
        explicit Dictionary(const tinyxml2::XMLElement* element) : _element(element) {}
        explicit operator bool() const { return _element != nullptr; }

        std::string getText(const char* key) const;
        float getFloat(const char* key, float fallback = 0) const;
        int getInt(const char* key, int fallback = 0) const;
        bool getBool(const char* key) const;
        Dictionary getDictionary(const char* key) const;

        // Calls with each key and its dictionary.
        template <class Function>
        void forEachDictionary(Function function) const {
            const tinyxml2::XMLElement* key = _element ? _element->FirstChildElement("key") : nullptr;
            for (; key; key = key->NextSiblingElement("key")) {
                const tinyxml2::XMLElement* value = key->NextSiblingElement();
                if (key->GetText() && value && value->Name() == std::string_view("dict"))
                    function(key->GetText(), Dictionary(value));
            }
        }

    private:
        const tinyxml2::XMLElement* find(const char* key) const;

        const tinyxml2::XMLElement* _element;
    };

    Dictionary getRoot() const;

private:
    tinyxml2::XMLDocument _document;
};

}  // namespace engine
