/*
 * Draws the whole screen of a call: a stage, and beside or below it a status line with either the
 * controls or, once the phase is "ended", the actions that remain. The sound returned by
 * useCallScreen goes both to the controls and to the route menu. Whether that menu is open is kept
 * here, since the button that toggles it and the menu itself sit in different branches. While
 * pipActive holds, the stage is all that is drawn.
 */
import { useState } from "react";
import { StyleSheet, Text, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { shouldShowRoutePicker } from "../audio-routes";
import type { ChatCallsValue } from "../call-context";
import type { ChatCall } from "../call-records";
import { callStatusLine } from "../call-screen-rules";
import { useElapsedLabel } from "../elapsed";
import { useCallScreen } from "../use-call-screen";
import { AudioRouteMenu } from "./audio-route-menu";
import { CallControls } from "./call-controls";
import { CallStage } from "./call-stage";
import { CONTROLS_HEIGHT } from "./control-button";
import { EndedActions } from "./ended-actions";

import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { calls: ChatCallsValue; call: ChatCall; inFront: boolean };

/** The whole of a call: who, how long, and what can be done. */
export function CallView({ calls, call, inFront }: Props) {
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  const { width, height } = useWindowDimensions();
  // Besides returning the sound, this hook tells the phone that a call screen is in front and
  // takes that back on leaving. Call it once per screen: a second copy would hold its own
  // loudspeaker choice.
  const sound = useCallScreen(calls, call, inFront);
  const [routeMenuOpen, setRouteMenuOpen] = useState(false);
  const { state, pipActive } = calls;
  const ended = state.phase === "ended";
  // A window of 800 by 400 puts the controls in a column at the side; 400 by 800, or a square,
  // puts them below.
  const lying = width > height;

  return (
    <View style={[styles.screen, lying && styles.lying, { backgroundColor: colors.bg0 }]}>
      <CallStage calls={calls} call={call} lying={lying}>
        {routeMenuOpen && !ended && shouldShowRoutePicker(sound.routes) ? (
          <View style={styles.menu}>
            <AudioRouteMenu
              routes={sound.routes}
              onChoose={(route) => {
                // The menu closes at once, without waiting for the phone to report the new route.
                sound.chooseRoute(route);
                setRouteMenuOpen(false);
              }}
            />
          </View>
        ) : null}
      </CallStage>
      {pipActive ? null : (
        <View
          style={[
            lying ? [styles.side, ended && styles.wideSide] : styles.footer,
            { paddingBottom: insets.bottom + 28, paddingRight: insets.right + 24 },
          ]}
        >
          <StatusLine calls={calls} />
          <View style={styles.actions}>
            {ended ? (
              <EndedActions error={state.error} onClose={calls.dismiss} />
            ) : (
              <CallControls
                calls={calls}
                call={call}
                sound={sound}
                routeMenuOpen={routeMenuOpen}
                onToggleRouteMenu={() => setRouteMenuOpen(!routeMenuOpen)}
              />
            )}
          </View>
        </View>
      )}
    </View>
  );
}

function StatusLine({ calls: { state, selfId } }: { calls: ChatCallsValue }) {
  const { colors } = useTheme();
  // While reconnecting, the line is polite again, so that change is spoken; only the running time
  // stays silent.
  const counting = state.phase === "active" && !state.reconnecting;
  // Hooks must run on every render, so outside the active phase this one gets null rather than
  // being skipped.
  const elapsed = useElapsedLabel(state.phase === "active" ? state.connectedAt : null);
  return (
    <Text
      // A screen reader must not speak each second into the talk.
      accessibilityLiveRegion={counting ? "none" : "polite"}
      style={[styles.status, { color: state.phase === "ended" ? colors.text0 : colors.text1 }]}
    >
      {callStatusLine(state, selfId, elapsed)}
    </Text>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  lying: { flexDirection: "row" },
  footer: { alignItems: "center", gap: 20, paddingTop: 20, paddingLeft: 24 },
  side: { width: 220, alignItems: "center", justifyContent: "center", gap: 20, paddingLeft: 24 },
  // Why a call ended may take some words.
  wideSide: { width: 320 },
  menu: { position: "absolute", bottom: 12 },
  status: {
    fontFamily: fonts.bodySemiBold,
    fontSize: 17,
    lineHeight: 23,
    fontVariant: ["tabular-nums"],
    textAlign: "center",
  },
  // The same room for what comes after the controls, so that nothing moves when a call ends.
  actions: {
    minHeight: CONTROLS_HEIGHT,
    alignSelf: "stretch",
    alignItems: "center",
    justifyContent: "center",
  },
});
