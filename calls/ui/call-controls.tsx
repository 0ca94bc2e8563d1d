import { StyleSheet, View } from "react-native";

import { currentRouteLabel, shouldShowRoutePicker } from "../audio-routes";
import type { ChatCallsValue } from "../call-context";
import type { ChatCall } from "../call-records";
import type { CallSound } from "../use-call-screen";
import { CallIcon } from "./call-icon";
import { ControlButton, CONTROLS_GAP, HangUpButton } from "./control-button";

import { useTheme } from "@/shell/ui/use-theme";
import { useSingleAction } from "@/shell/use-single-action";

type Props = {
  calls: ChatCallsValue;
  call: ChatCall;
  sound: CallSound;
  routeMenuOpen: boolean;
  onToggleRouteMenu: () => void;
};

/** What the member can do while the call lives; the button that ends it stands apart. */
export function CallControls({ calls, call, sound, routeMenuOpen, onToggleRouteMenu }: Props) {
  const { colors } = useTheme();
  const { muted, cameraOff } = calls.state;
  const { routes, loudspeaker } = sound;
  const turning = useSingleAction();
  return (
    <View style={styles.frame}>
      <View style={styles.row}>
        <ControlButton
          label={muted ? "Включить микрофон" : "Выключить микрофон"}
          active={muted}
          onPress={calls.toggleMute}
        >
          <CallIcon name="microphone" color={colors.text0} off={muted} />
        </ControlButton>
        {shouldShowRoutePicker(routes) ? (
          <ControlButton
            label={`Звук: ${currentRouteLabel(routes, loudspeaker)} — выбрать устройство`}
            active={routeMenuOpen}
            onPress={onToggleRouteMenu}
          >
            <CallIcon
              name={routes.selected === "SPEAKER_PHONE" ? "speaker-on" : "speaker"}
              color={colors.text0}
            />
          </ControlButton>
        ) : sound.hasLoudspeakerSwitch ? (
          <ControlButton
            label={loudspeaker ? "Громкая связь: вкл" : "Громкая связь: выкл"}
            active={loudspeaker}
            onPress={sound.toggleLoudspeaker}
          >
            <CallIcon name={loudspeaker ? "speaker-on" : "speaker"} color={colors.text0} />
          </ControlButton>
        ) : null}
        {call.kind === "video" ? (
          <>
            <ControlButton
              label={cameraOff ? "Включить камеру" : "Выключить камеру"}
              active={cameraOff}
              onPress={calls.toggleCamera}
            >
              <CallIcon name="camera" color={colors.text0} off={cameraOff} />
            </ControlButton>
            <ControlButton
              label="Сменить камеру"
              // The second half of a double press would turn it back.
              onPress={() => turning.run(async () => calls.switchCamera())}
            >
              <CallIcon name="switch-camera" color={colors.text0} />
            </ControlButton>
          </>
        ) : null}
      </View>
      <HangUpButton onPress={calls.hangUp} />
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { alignItems: "center", gap: CONTROLS_GAP },
  row: { flexDirection: "row", flexWrap: "wrap", justifyContent: "center", gap: CONTROLS_GAP },
});
