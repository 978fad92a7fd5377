// What a popup asks or tells. Every scene shows them: with Share_OpenYesNoPopUp and Share_OpenNoticePopUp.
#pragma once

#include <functional>
#include <string>
#include <string_view>

struct Data_YesNoPanel {
	using Action = std::function<void()>;

	// The texts that belong to a key; with a title these are KEY_TITLE and KEY_CONTENT.
	Data_YesNoPanel(const std::string &textKey, Action onYes, Action onNo, bool titleUse);
	// Texts as they are, or, with textKeyUse, their keys.
	Data_YesNoPanel(std::string_view title, std::string_view content, std::string_view yes, std::string_view no,
	                Action onYes, Action onNo, bool textKeyUse);
	Data_YesNoPanel(std::string directString, Action onYes);

	// Yes loses something for good, and doesn't look like the way on.
	Data_YesNoPanel AsWarning() const;

	std::string txtTitle, txtContent, txtYes, txtNo;
	Action _onYes, _onNo;
	bool isWarning = false;
};

struct Data_NoticePanel {
	using Action = std::function<void()>;

	Data_NoticePanel(std::string_view title, std::string_view content, std::string_view okay, Action onOkay,
	                 bool textKeyUsed);
	void OnClick_Okay() const;

	std::string txtTitle, txtContent, txtOkay;
	Action _onOkay;
};
