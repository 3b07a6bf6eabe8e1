#pragma once

#include <functional>
#include <memory>
#include <string>

namespace tinyxml2 {
class XMLDocument;
class XMLElement;
}  // namespace tinyxml2

namespace engine {

// An XML property list, read in place: dictionaries of texts, numbers, truth values and further dictionaries. Whatever
// is missing or of another kind gives the default.
class PropertyList {
public:
    // Reads a file; the list is empty, with one log line, when it is missing or broken.
    explicit PropertyList(const std::string& path);
    ~PropertyList();

    class Dictionary {
    public:
        explicit Dictionary(const tinyxml2::XMLElement* element) : _element(element) {}
        explicit operator bool() const { return _element != nullptr; }

        std::string getText(const char* key) const;
        float getFloat(const char* key, float fallback = 0) const;
        int getInt(const char* key, int fallback = 0) const;
        bool getBool(const char* key) const;
        Dictionary getDictionary(const char* key) const;

        void forEachDictionary(const std::function<void(const char* key, const Dictionary&)>& function) const;

    private:
        const tinyxml2::XMLElement* find(const char* key) const;

        const tinyxml2::XMLElement* _element;
    };

    Dictionary getRoot() const;

private:
    std::unique_ptr<tinyxml2::XMLDocument> _document;
};

}  // namespace engine
