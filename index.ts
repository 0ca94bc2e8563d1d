// What must answer without any screen comes first: the process may have been woken by a push or a call.
import "./root/background-entry";

import "./platform/screen-code";
import "expo-router/entry";
import "./first-screens";
