// A label whose text never changes names it by its key in the text table.
#include "core/failures.h"
#include "core/tables/key.h"
#include "engine/template.h"
#include "engine/ui/label.h"

namespace {

class ConstantKey : public engine::Component {
public:
	void Describe(engine::Fields &fields) override { fields("textKey", _textKey); }
	void OnCreate() override
	{
		if(_textKey.empty())
			return;
		auto *label = GetObject().Get<engine::Label>();
		if(!label)
			throw TarselException("글자가 없는 곳의 ConstantKey : " + GetObject().Name());
		label->SetText(KeyExtension::GetText(_textKey));
	}

private:
	std::string _textKey;
};
const engine::ComponentType<ConstantKey> type{"ConstantKey"};

}
