/*
 * Logs a player in, or links an account to another way of logging in, as a chain of requests that
 * each wait for the one before. StepsOf or a link function lists the steps, TryAll goes through
 * them, and Try repeats a single one. All of them share one Answer, which carries the last result
 * and what later steps need from earlier ones. LoginRoutine and LinkRoutine then turn it into a
 * callback, a message or both.
 */
#include "online/sign_in.h"

#include "account/user_data.h"
#include "core/constants.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/log.h"
#include "online/backend_helper.h"

using Backend = Global_BackendHelper;
using UI = Global_UIEventSystem;

namespace {

// Bound to a scope, so the waiting display is taken away on each way out of TryAll. A copy would
// end it twice, hence none is allowed.
struct Overlay {
	Overlay() { UI::Call_UIEvent(UIEventID::Global_네트워크대기); }
	~Overlay() { UI::Call_UIEvent(UIEventID::Global_네트워크대기해제); }
	Overlay(const Overlay &) = delete;
};

// What the log says of a step that was in vain.
constexpr std::string_view notKnown = "[Network] 계정 인증 실패", notIn = "로그인 실패", inVain = "카운트 초과";

// Callbacks hold a Ref to it, so it lives on until the last of them is gone.
struct Answer : Shared<Answer> {
	bool isSuccess = false;
	BackendError error;
	std::string authCode;
	std::string token;                     // for the next login
	std::string_view complaint = notKnown; // of the last step, if it was in vain
	Ref<WaitForEvent> wait = new WaitForEvent;

	// The result is stored before the wait ends, because the routine that wakes reads it. The
	// error is copied, so the pointer need only be good during the call; without one, the error of
	// an earlier try is cleared.
	void Come(bool success, const BackendError *why = nullptr)
	{
		isSuccess = success;
		error = why ? *why : BackendError{};
		wait->End();
	}
	bool IsRefusal() const
	{
		return !isSuccess && (error.code == BackendError::RefusedLogin || IsBadId() || IsBadPassword());
	}
	bool IsBadId() const { return error.code == BackendError::InvalidId || error.code == BackendError::IdNotAvailable; }
	bool IsBadPassword() const { return error.code == BackendError::InvalidPassword; }
};

struct Step {
	// Has to lead to a call of Come on each try, or the routine waits on.
	std::function<void(const Ref<Answer> &answer)> ask;
	std::string_view complaint;
	int tries = CONST::BACKEND_REQUEST_COUNT_MAX;
};

// What was refused stays refused; anything else may pass.
engine::Routine Try(Step step, Ref<Answer> answer)
{
	for(int tries = 1;; ++tries) {
		// Reset before asking, since the answer may come at once, as it does in AskGameService
		// without a signIn. A reset afterwards would wipe it out.
		answer->wait->ResetToReuse();
		step.ask(answer);
		co_await answer->wait;
		if(answer->isSuccess || answer->IsRefusal() || tries >= step.tries)
			co_return;
		// The pause lies between tries only; after the last one the routine has already returned.
		co_await engine::Seconds(CONST::BACKEND_REQUEST_DELAY);
	}
}

// The steps are passed by value so that they live in the routine while it is suspended. An empty
// list leaves the Answer without success.
engine::Routine TryAll(std::vector<Step> steps, Ref<Answer> answer)
{
	const Overlay overlay;
	for(const Step &step : steps) {
		answer->complaint = step.complaint;
		co_await Try(step, answer);
		if(!answer->isSuccess)
			co_return;
	}
}

void AskGameService(const Ref<Answer> &answer)
{
	if(!GameService::signIn)
		return answer->Come(false);
	GameService::signIn([answer](bool isSuccess, const std::string &authCode) {
		answer->authCode = authCode;
		answer->Come(isSuccess);
	});
}

const Step askGameService{AskGameService, notKnown};

void LoadAccount(const Ref<Answer> &answer)
{
	Backend::LoadAccountInfo([answer](bool isSuccess) { answer->Come(isSuccess); });
}

// On failure the error must be given, because its message goes into the log.
BackendErrorCallback Hear(const Ref<Answer> &answer, std::string who)
{
	return [answer, who = std::move(who)](bool isSuccess, const BackendError *error) {
		engine::Log(who + (isSuccess ? " 로그인 성공." : " 로그인 실패 : " + error->message));
		answer->Come(isSuccess, error);
	};
}

void LoginAsGuest(const Ref<Answer> &answer) { Backend::TryLogin_Guest(Hear(answer, "게스트")); }

const Step loadAccount{LoadAccount, "데이터 로드 실패"};

// The order counts: the game service's code is needed for the login, and the account is loaded
// only after it. A type that isn't listed has no steps and ends in LoginRoutine as a network
// error.
std::vector<Step> StepsOf(const Data_LoginInfo &login)
{
	switch(login.type) {
	case LoginType::Guest:
		return {{LoginAsGuest, notIn}, loadAccount};
	case LoginType::Google:
		return {askGameService,
		        {[](const Ref<Answer> &answer) {
			         Backend::TryLogin_GameService(answer->authCode, Hear(answer, "게임 서비스"));
		         },
		         notIn},
		        loadAccount};
	case LoginType::Backend:
		// Id and password are copied into the step, which runs after this function has returned.
		return {{[id = login.customId, secret = login.customPW](const Ref<Answer> &answer) {
			         Backend::TryLogin_Backend(id, secret,
			                                   [answer](const std::string &token, const BackendError *error) {
				                                   answer->token = token;
				                                   // This answer has no flag of its own: no error means
				                                   // success.
				                                   Hear(answer, "아이디")(!error, error);
			                                   });
		         },
		         notIn},
		        loadAccount};
	default:
		return {};
	}
}

engine::Routine LoginRoutine(Data_LoginInfo login, Global_SocialLoginHelper::LoginSuccessCallback onResult)
{
	const Ref<Answer> answer = new Answer;
	co_await TryAll(StepsOf(login), answer);
	if(answer->isSuccess) {
		// The token takes the place of the password in what the caller receives. The pointer leads
		// to this routine's own copy, so the caller must take what it needs during the call.
		login.customPW = answer->token;
		onResult(&login);
		co_return;
	}
	engine::Log(answer->complaint);
	// The callback hears nullptr only for a refusal. After other failures it isn't called, and the
	// player just gets the network message.
	if(answer->IsRefusal()) {
		onResult(nullptr);
		UI::Call_UIEvent(UIEventID::Share_ErrorIDPWUI, &answer->error);
	} else {
		UI::Call_UIEvent(UIEventID::Share_NetworkError);
	}
}

engine::Routine LinkRoutine(std::string what, std::vector<Step> steps,
                            Global_SocialLoginHelper::OnNetworkActionComplete onComplete)
{
	const Ref<Answer> answer = new Answer;
	co_await TryAll(std::move(steps), answer);
	// A bad id or password goes to the registration screen, and onComplete isn't called. Other
	// failures reach it as false.
	if(answer->IsBadId() || answer->IsBadPassword())
		co_return UI::Call_UIEvent(UIEventID::Share_ErrorRegisterUI, &answer->error);
	onComplete(answer->isSuccess);
	engine::Log(answer->isSuccess ? "[Network] " + what + " 연동 성공" : std::string(answer->complaint));
}

}

void Global_SocialLoginHelper::Login(Data_LoginInfo login, LoginSuccessCallback onResult)
{
	Global_AsyncDelegate::StartRoutineDelegate(LoginRoutine(std::move(login), std::move(onResult)));
}

void Global_SocialLoginHelper::Login(LoginType type, LoginSuccessCallback onResult)
{
	Login(Data_LoginInfo{type, "", "", ""}, std::move(onResult));
}

void Global_SocialLoginHelper::Login(const std::string &id, const std::string &pw, LoginSuccessCallback onResult)
{
	Login(Data_LoginInfo{LoginType::Backend, "", id, pw}, std::move(onResult));
}

void Global_SocialLoginHelper::LinkGameServiceAccount(OnNetworkActionComplete onComplete)
{
	// The code is read when the step runs, not when it is made, as askGameService fills it in only
	// then.
	const auto link = [](const Ref<Answer> &answer) {
		Backend::LinkGameServiceAccount(answer->authCode, [answer](bool isSuccess) { answer->Come(isSuccess); });
	};
	Global_AsyncDelegate::StartRoutineDelegate(
	    LinkRoutine("게임 서비스", {askGameService, {link, inVain}, loadAccount}, std::move(onComplete)));
}

void Global_SocialLoginHelper::LinkBackendAccount(const std::string &id, const std::string &pw,
                                                  OnNetworkActionComplete onComplete)
{
	std::vector<Step> steps;
	// Linking needs a login to attach the id to, so a player without one first becomes a guest.
	// This step is tried only once.
	if(!Global_UserData::로그인됨())
		steps.push_back({LoginAsGuest, notIn, 1});
	// Captured by value, because the caller's strings may be gone by the time the step runs.
	const auto link = [id, pw](const Ref<Answer> &answer) {
		Backend::LinkBackendAccount(
		    id, pw, [answer](bool isSuccess, const BackendError *error) { answer->Come(isSuccess, error); });
	};
	steps.insert(steps.end(), {{link, inVain}, loadAccount});
	Global_AsyncDelegate::StartRoutineDelegate(LinkRoutine("아이디", std::move(steps), std::move(onComplete)));
}
