// What must answer without any screen comes first: the process may have been woken by a push or a call.
import "./shell/root/background-entry";

import "./platform/screen-code";
import "expo-router/entry";
// The router reads its settings at the start. Were it loaded on demand, a link would open its screen without the
// tabs beneath.
import "./app/_layout";
