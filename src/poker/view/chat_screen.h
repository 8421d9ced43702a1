#pragma once

#include <deque>
#include <string>

#include "engine/scene/pool.h"
#include "engine/scene/rows.h"
#include "poker/table/chat_message_data.h"
#include "ui/popups/popup_base.h"

class ChatDialogComponent;
class Label;
class PokerEvents;
class Tab;
class TextField;
class ToggleButtonComponent;
class Tween;
class Widget;

/// The chat of the table in view, which slides in from the left. It has three pages: the history
/// with a text field, phrases, and emoticons. After three typed texts the player has to wait.
class ChatScreen : public PopupBase {
 public:
  void Close(bool checkForNextPopup = true, bool forceClosed = false) override;

 private:
  enum class Page { FreeChat, ShortTexts, Emoticons };

  void OnCreate() override;
  void OnFrame() override;
  void CustomStart(const Value& argument) override;
  void CloseChat();
  Tween Slide(float x, float darkness);

  void freeChatButtonPressed() { Open(Page::FreeChat); }
  void shortTxtButtonPressed() { Open(Page::ShortTexts); }
  void emoticonButtonPressed() { Open(Page::Emoticons); }
  void Open(Page page);
  void EnabledChatOptions();
  void ShowPages();
  void ShowHistory();

  void ButtonChatPressed(ChatMessageData data);
  void OnFreeChatSubmit();
  void OnTextArrived();
  void ReturnLostTexts();
  void AddNotice(const std::string& key);
  PokerEvents* Table() const;

  Ref<Object> frame;
  Ref<Widget> overlay;
  Ref<Tab> freeChatBtn, shortTxtBtn, emoticonBtn;
  Ref<Object> tabs, freeChatHolder, shortTxtGrid, emoticonsGrid, chatDisabled;
  Rows<ChatDialogComponent> phrase, emoticon;
  Rows<Label> historyLine;
  Ref<TextField> freeChatInput;
  Ref<ToggleButtonComponent> chatSwitch;

  float shownX_ = 0;    // the frame's x while open
  float darkness_ = 0;  // the overlay's alpha while open
  Page page_ = Page::FreeChat;
  std::deque<std::string> underWay_;  // typed texts that the room hasn't repeated yet
  std::string returned_;              // put back into the field, because it seemed to be lost
  int chatsSend_ = 0;                 // typed texts in this time window
  double cooldownTimer_ = 0;          // seconds until the window ends
};
