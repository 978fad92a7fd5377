/*
 * Holds the player's settings with the effect that a change has on the game, and keeps the latest
 * lines of the log. Load assigns through Setting, which stores a value and then calls its
 * function, so a loaded setting takes effect like one chosen by hand. Fast fights depend on both
 * the setting and the scene, which is why either change ends in OnSceneChanged. Load and
 * SaveOption share one order of fields and have to be changed together.
 */
#include "account/settings.h"

#include "account/user_data.h"
#include "campaign/saved_text.h"
#include "core/enum_table.h"
#include "core/format.h"
#include "core/ids/scene_type.h"
#include "core/local_save.h"
#include "core/main_camera.h"
#include "core/scene_manager.h"
#include "core/sound.h"
#include "core/text.h"
#include "core/time_scale.h"
#include "core/ui_event_id.h"
#include "engine/failure.h"
#include "engine/parse.h"
#include "engine/program.h"
#include "events/in_world_events.h"
#include "online/analytics.h"

#include <algorithm>

using namespace Global_UserData;
using Save = Global_LocalSaveLoadHelper;
using UI = Global_UIEventSystem;

ENUM_NAMES(Language, ShortEnum<Language>())

// --- what each does

static void RefreshPortraits(bool) { UI::Call_UIEvent(UIEventID::Share_캐릭터초상화갱신); }
static void RefreshRanger(bool) { UI::Call_UIEvent(UIEventID::Title_베타옵션레인저갱신); }

static void RecommendSkills(bool on)
{
	if(on)
		UI::Call_UIEvent(UIEventID::World_RecommendSkill);
	else
		UI::Call_UIEvent(UIEventID::World_CloseRecommendSkill);
}

static Global_Time::TimeScaleInstance quick; // applied while a fight runs fast
static void SetQuick(bool on)
{
	// The check on IsApplied keeps a repeated call from asking for a second time scale while quick
	// still holds one.
	if(!on)
		quick.Resume();
	else if(!quick.IsApplied())
		quick = Global_Time::SetTimeScale(1.5f);
}

void 설정::OnSceneChanged(SceneType scene) { SetQuick(quickBattle && scene == SceneType::Combat); }
// Leaves quickBattle itself alone, so that EnableQuickBattle_ForCutscene can work out from it and
// the scene whether to speed up again.
void 설정::DisableQuickBattle_ForCutscene() { SetQuick(false); }
void 설정::EnableQuickBattle_ForCutscene() { OnSceneChanged(Global_SceneManager::CurrentScene()); }

using Switch = Setting<bool>;
Setting<float> 설정::volumeSFX{1, [](float volume) { SoundPlayer::Instance->SetVolumeSFX(volume); }};
Setting<float> 설정::volumeBGM{1, [](float volume) { SoundPlayer::Instance->SetVolumeBGM(volume); }};
Switch 설정::displayStandingIllust{true, RefreshPortraits};
Switch 설정::skillRecommend{true, RecommendSkills};
Switch 설정::lowGraphic{false, MainCamera::OnChangeGraphicOption};
Switch 설정::highFPS{true, [](bool on) { engine::Program::SetFrameRate(on ? 60 : 30); }};
// The argument isn't needed: Setting stores the new value before it calls this, and OnSceneChanged
// reads it from there.
Switch 설정::quickBattle{false, [](bool) { OnSceneChanged(Global_SceneManager::CurrentScene()); }};
Switch 설정::smartKey{false};
Switch 설정::notch{false, [](bool) { UI::Call_UIEvent(UIEventID::Share_노치대응); }};
Switch 설정::skinAnimation{true, RefreshPortraits};
Setting<Language> 설정::language{Language::KR};
Switch 설정::betaAll{false, RefreshRanger}, 설정::betaArtifact{false}, 설정::betaConsumable{false},
    설정::betaDamagePrediction{false}, 설정::betaRanger{false, RefreshRanger}, 설정::betaOtherWorld{false};

// --- how they are kept

static float Volume(std::string_view text) { return engine::ParseNumber<float>(text).value_or(1); }

// Earlier versions had fewer of them. A text that can't be read leaves the settings as they are.
static void Load(const std::string &options, const std::string &betas)
{
	std::vector<std::string_view> values = Split(options, ',');
	// A text of 9 lacks notch and skinAnimation, one of 10 only skinAnimation. Each gap is filled
	// where its field belongs, ahead of the language, so 9 grows to 10 and then to 11; the order
	// of the two steps matters.
	if(values.size() == 9)
		values.insert(values.begin() + 8, "False");
	if(values.size() == 10)
		values.insert(values.begin() + 9, "True");
	if(values.size() == 11) {
		설정::volumeSFX = Volume(values[0]);
		설정::volumeBGM = Volume(values[1]);
		for(std::size_t i = 0; i < 설정::switches.size(); ++i)
			*설정::switches[i] = values[2 + i] == "True";
		설정::language = ParseEnum<Language>(values[10]).value_or(Language::KR);
	}

	values = Split(betas, ',');
	// The betas that are missing are the last ones, so filling up the end is enough.
	if(values.size() == 3 || values.size() == 5)
		values.resize(6, "False");
	for(std::size_t i = 0; values.size() == 6 && i < 6; ++i)
		*설정::betas[i] = values[i] == "True";
}

void 설정::OnLoadUserData()
{
	struct Scenes final : Listener {
		void Bind() override { On(Bus::on씬전환, OnSceneChanged); }
	};
	static const Ref<Scenes> scenes = new Scenes;
	scenes->Enable();
	Load(Save::LoadOption(), Save::LoadBetaOption());
}

void 설정::SaveOption()
{
	const auto word = [](const Switch *each) { return std::string(Word(*each)); };
	// Two volumes, eight switches and the language make the 11 fields that Load expects.
	Save::SaveOption(Format("{0},{1},{2},{3}", static_cast<float>(volumeSFX), static_cast<float>(volumeBGM),
	                        Join(switches, ',', word), NameOf<Language>(language)));
	Save::SaveBetaOption(Join(betas, ',', word));
}

// --- the log

static std::vector<std::string> lines;

static void Hear(engine::LogLevel level, std::string_view text)
{
	// The first line of an error is its message, the rest its origin. After a message of 6 bytes
	// the origin starts at 7, behind the line break; without a break, min gives the end of the
	// text and the origin is empty, as it is for Info.
	const std::string line(level == engine::LogLevel::Info ? text : text.substr(0, text.find('\n')));
	const std::string origin(text.substr(std::min(line.size() + 1, text.size()))); // of an error
	// Sent before the error itself is added, so that lines holds what led up to it.
	if(level != engine::LogLevel::Info && 로그인됨())
		Global_AnalyzeHelper::Upload_ErrorLog(line, origin, lines);
	lines.push_back(line);
	if(!origin.empty())
		lines.push_back(origin);
	while(lines.size() > 로그::MAX_LOG)
		lines.erase(lines.begin());
}

// Being static, the registration happens on the first call and later calls add no second one.
void 로그::Listen() { static const auto listening = engine::ListenToLog(Hear); }
void 로그::UploadLog(const std::string &message) { Global_AnalyzeHelper::Upload_PlayerLog(message, lines); }
