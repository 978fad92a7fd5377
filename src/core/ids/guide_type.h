// The books that explain the rules.
#pragma once

enum class GuideType : int { 이동가이드, 전투가이드, 유물가이드 };
