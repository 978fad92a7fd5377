// Scenes that are told with pictures or two bubbles alone.
#pragma once

enum class CutSceneType : int { 인트로, 회상0, 회상1 };
