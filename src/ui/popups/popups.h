#pragma once

#include <string>
#include <vector>

#include "engine/base/ref.h"

class Object;

/// Who makes the popups: the top bar those on the level of the menus, the UI holder those that lie
/// above everything or are there before the login.
enum class PopupHost { TopBar, Holder };

/// The name of a popup, as PopupManager takes it. Its template is popups/<name>.xml.
class PopupEntry {
 public:
  PopupEntry(const char* name, PopupHost host = PopupHost::TopBar);
  PopupEntry(const PopupEntry&) = delete;
  operator const std::string&() const { return name_; }
  std::string TemplateName() const { return "popups/" + name_; }
  PopupHost host() const { return host_; }

 private:
  std::string name_;
  PopupHost host_;
};

/// All popups that are asked for by name, one line for each.
struct Popups {
  static inline const PopupEntry ACHIEVEMENT_MENU{"AchievementMenu"};
  static inline const PopupEntry ADD_FRIEND_POPUP{"AddFriendPopup"};
  static inline const PopupEntry BADUSERNAME_POPUP{"BadUserNamePopup", PopupHost::Holder};
  static inline const PopupEntry BIGWINCOOLDOWN_POPUP{"BigWinCoolDownPopup"};
  static inline const PopupEntry BLACKJACKINFO_POPUP{"BlackjackInfoPopup"};
  static inline const PopupEntry BUY_SPIN_POPUP{"BuySpinPopup"};
  static inline const PopupEntry CHALLENGE_INFO{"ChallengeInfo"};
  static inline const PopupEntry CHEST_ANIMATION_REWARD{"ChestAnimationReward"};
  static inline const PopupEntry CHOOSE_ACCOUNT_CONFIRM{"ChooseAccountConfirm"};
  static inline const PopupEntry CHOOSE_ACCOUNT_POPUP{"ChooseAccountPopup"};
  static inline const PopupEntry CLAIM_COUPON{"ClaimCouponPopup"};
  static inline const PopupEntry CONFIRM_JOINGAME{"ConfirmJoinGame"};
  static inline const PopupEntry CONFIRMATION_POPUP{"ConfirmationPopup"};
  static inline const PopupEntry CONNECTEMAIL_POPUP{"ConnectEmailPopup"};
  static inline const PopupEntry CONNECTTOFACEBOOK_POPUP{"ConnectToFacebookPopup"};
  static inline const PopupEntry CURRENCYSHOP_POPUP{"CurrencyShop"};
  static inline const PopupEntry DEBUG_OFFER{"DebugOffer"};
  static inline const PopupEntry DEFAULT_INFO_POPUP{"DefaultInfoPopup", PopupHost::Holder};
  static inline const PopupEntry ENTERNAME_POPUP{"EnterNamePopup"};
  static inline const PopupEntry EXITSALOON_POPUP{"ExitSaloonPopup"};
  static inline const PopupEntry FREECURRENCY_MENU{"FreeCurrencyMenu"};
  static inline const PopupEntry FRIENDS_MENU{"FriendsMenu"};
  static inline const PopupEntry HANDRANK_MENU{"HandRankMenu"};
  static inline const PopupEntry HATSELECTION_POPUP{"HatSelectionPopup"};
  static inline const PopupEntry INVENTORY_MENU{"InventoryMenu"};
  static inline const PopupEntry INVITEFRIENDS_POPUP{"InviteFriendsPopup"};
  static inline const PopupEntry ITEMBOUGHT_POPUP{"ItemBoughtPopup"};
  static inline const PopupEntry LEADERBOARDBW_POPUP{"LeaderboardBwPopup"};
  static inline const PopupEntry LEADERBOARD_MENU{"LeaderboardMenu"};
  static inline const PopupEntry LEADERBOARDRESULTS_POPUP{"LeaderboardResultsPopup"};
  static inline const PopupEntry LOGIN_OR_CREATE_POPUP{"LoginOrRegisterPopup", PopupHost::Holder};
  static inline const PopupEntry NEW_CHOOSE_ACCOUNT_POPUP{"NewChooseAccountPopup"};
  static inline const PopupEntry NOTENOUGHVIRTUALCURRENCY_POPUP{"NotEnoughVirtualCurrencyPopup"};
  static inline const PopupEntry NOTICE_POPUP{"NoticePopup", PopupHost::Holder};
  static inline const PopupEntry NOTIFICATION_MENU{"NotificationMenu"};
  static inline const PopupEntry PAYMENTINFO_POPUP{"PaymentInfoPopup"};
  static inline const PopupEntry POKERCHAT_MENU{"PokerChatMenu"};
  static inline const PopupEntry PROFILE_MENU{"ProfileMenu"};
  static inline const PopupEntry QUITGAME_POPUP{"QuitGamePopup", PopupHost::Holder};
  static inline const PopupEntry RATEGAME_POPUP{"RateGamePopup"};
  static inline const PopupEntry REFER_FRIEND_MENU{"ReferFriendMenu"};
  static inline const PopupEntry REFERRAL_MENU{"ReferralMenu"};
  static inline const PopupEntry REMOVE_ADS_POPUP{"RemoveAdsPopup"};
  static inline const PopupEntry REPORTNAME_POPUP{"ReportNamePopup"};
  static inline const PopupEntry REPORT_PLAYER{"ReportPlayer"};
  static inline const PopupEntry REQUEST_TABLE_POPUP{"RequestTablePopup"};
  static inline const PopupEntry REVENGE_POPUP{"RevengePopup"};
  static inline const PopupEntry SALOONCLOSED_POPUP{"SaloonClosedPopup"};
  static inline const PopupEntry SALOONINFO_POPUP{"SaloonInfoPopup"};
  static inline const PopupEntry SALOON_SELECT_POPUP{"SaloonSelectPopup"};
  static inline const PopupEntry SELECTBUYIN_POPUP{"SelectBuyinPopup"};
  static inline const PopupEntry SELECT_LANGUAGE_POPUP{"SelectLanguagePopup", PopupHost::Holder};
  static inline const PopupEntry SETTINGS_MENU{"SettingsMenu"};
  static inline const PopupEntry SHAREIMAGE_POPUP{"ShareImagePopup"};
  static inline const PopupEntry SHOP_MENU{"ShopMenu"};
  static inline const PopupEntry SITNGORESULT_POPUP{"SitNGoResultPopup"};
  static inline const PopupEntry SPECIAL_OFFER{"SpecialOfferPopup"};
  static inline const PopupEntry SPNNING_BONUS_POPUP{"SpinningBonus"};
  static inline const PopupEntry SPNNING_WHEEL_POPUP{"SpinningWheel"};
  static inline const PopupEntry TEAM_MAIN_POPUP{"TeamMainPopup"};
  static inline const PopupEntry TEAM_PROFILE_POPUP{"TeamProfilePopup"};
  static inline const PopupEntry TOP_SCREEN_NOTIFICATION{"TopScreenNotification"};
  static inline const PopupEntry UNLOCKEDFEATURE_POPUP{"UnlockedFeaturePopup"};

  /// The templates of a host's popups, as far as they exist.
  static std::vector<std::string> Of(PopupHost host);
};

/// Makes a hidden copy of every template below the holder, on its layer, and gives their popups to
/// PopupManager, under the names of their files.
void HostPopups(const std::vector<std::string>& templates, Object& holder);
