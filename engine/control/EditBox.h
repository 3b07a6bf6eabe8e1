#pragma once

#include <string>

#include "engine/control/Control.h"

namespace engine {

class EditBox;
class Label;

class EditBoxDelegate {
public:
    virtual ~EditBoxDelegate() = default;
    virtual void editBoxEditingDidBegin(EditBox*) {}
    virtual void editBoxEditingDidEnd(EditBox*) {}
    virtual void editBoxTextChanged(EditBox*, const std::string&) {}
    virtual void editBoxReturn(EditBox*) {}
};

enum class ReturnKey { Default, Done, Send, Search, Go };

struct EditBoxOptions {
    Size size;
    std::string picture;
    std::string font;
    float fontSize = 12;
    Color3B color = WHITE;
    std::string placeholder;
    Color3B placeholderColor{160, 160, 160};
    int maxLength = 0;  // in characters; 0 is no limit
    bool password = false;
    bool multiline = false;
    HAlign align = HAlign::Left;
    ReturnKey returnKey = ReturnKey::Default;
};

// One line (or more) of typed text. One box is open at a time. The return key finishes the text, and so does a tap
// elsewhere unless that key would send it.
class EditBox : public Control {
public:
    static EditBox* create(EditBoxOptions options);

    bool init(EditBoxOptions options);

    // The delegate's owner clears it when it leaves the stage.
    void setDelegate(EditBoxDelegate* delegate) { _delegate = delegate; }
    void setText(const std::string& text);
    const std::string& getText() const { return _text; }
    void setPlaceholder(const std::string& text);

    void open();
    // Ends the typing and keeps what the keyboard was still composing.
    void close();
    bool isOpen() const;
    // Goes on to the box that was added after this one beside it, or back to the first.
    void openNext();

    // The box that the keyboard types into, and what the keyboard sends it; a test may type so too.
    static EditBox* getOpenBox();
    void insertText(const std::string& utf8);
    void setComposition(const std::string& utf8);
    void deleteBackward();
    void pressReturn();

    bool onTouchBegan(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    void update(float dt) override;
    void onExit() override;

protected:
    EditBox();
    ~EditBox() override;

private:
    void finish();
    void letGo();
    void changed();
    void refresh();
    void showCursor();
    void place(Label* label) const;

    EditBoxOptions _options;
    EditBoxDelegate* _delegate = nullptr;
    std::string _text;
    std::string _composition;
    RefPtr<Label> _label;
    RefPtr<Label> _placeholder;
    RefPtr<Node> _cursor;
    float _openSeconds = 0;
};

}  // namespace engine
