import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import type { GroupCallsValue } from "../group-call-context";
import { cameraButtonState, screenButtonState } from "../group-call-view";

import { CallIcon } from "@/calls/ui/call-icon";
import { CallDisc, HangUpButton } from "@/calls/ui/control-button";
import { useTheme } from "@/shell/ui/use-theme";
import { useSingleAction } from "@/shell/use-single-action";

type Props = {
  calls: GroupCallsValue;
  /** One above the other. */
  upright: boolean;
};

/**
 * What the member can do during the call. A button that can't do its part looks so and says why, but is pressed all
 * the same: the answer may have changed, and a refusal is told.
 */
export function GroupCallControls({ calls, upright }: Props) {
  const { colors } = useTheme();
  const { state, selfId, cameraOn, screenOn, screenSupported } = calls;
  const turning = useSingleAction();
  const camera = cameraButtonState(state.call, selfId, cameraOn);
  const screen = screenButtonState(state.call, selfId, screenOn, screenSupported);
  const canFlip = cameraOn && !screenOn;
  const count = 3 + Number(canFlip) + Number(screen.visible);
  const dense = count > 4;
  const size = dense || upright ? 56 : 64;
  const gap = dense ? 12 : 20;
  const cameraBlocked = camera.blocked && !screenOn;

  return (
    <View style={upright ? styles.column : [styles.row, { maxWidth: count * size + (count + 1) * gap }]}>
      <Control
        size={size}
        label={state.muted ? "Включить микрофон" : "Выключить микрофон"}
        selected={state.muted}
        onPress={calls.toggleMute}
      >
        <CallIcon name="microphone" size={26} color={colors.text0} off={state.muted} />
      </Control>
      <Control
        size={size}
        label={cameraLabel(calls, camera.blockedReason)}
        selected={cameraOn}
        dimmed={cameraBlocked}
        onPress={() => void calls.toggleCamera()}
      >
        <CallIcon
          name="camera"
          size={26}
          color={cameraBlocked ? colors.text1 : colors.text0}
          off={!cameraOn}
        />
      </Control>
      {canFlip ? (
        <Control
          size={size}
          label="Перевернуть камеру"
          // The second half of a double press would turn it back.
          onPress={() => turning.run(async () => calls.switchCamera())}
        >
          <CallIcon name="switch-camera" size={26} color={colors.text0} />
        </Control>
      ) : null}
      {screen.visible ? (
        <Control
          size={size}
          label={
            screen.blocked
              ? `Показать экран нельзя: ${screen.blockedReason}`
              : screenOn
                ? "Остановить показ экрана"
                : "Показать экран"
          }
          selected={screenOn}
          live={screenOn}
          dimmed={screen.blocked}
          onPress={() => void calls.toggleScreenShare()}
        >
          <CallIcon
            name={screenOn ? "stop-screen" : "screen"}
            size={26}
            color={screen.blocked ? colors.text1 : colors.text0}
          />
        </Control>
      ) : null}
      <HangUpButton label="Выйти из звонка" size={size} onPress={() => void calls.leave()} />
    </View>
  );
}

function cameraLabel({ cameraOn, screenOn }: GroupCallsValue, blockedReason: string | null): string {
  if (screenOn) {
    return cameraOn ? "Не включать камеру после показа экрана" : "Включить камеру после показа экрана";
  }
  if (blockedReason) return `Включить камеру нельзя: ${blockedReason}`;
  return cameraOn ? "Выключить камеру" : "Включить камеру";
}

type ControlProps = {
  label: string;
  size: number;
  selected?: boolean;
  /** The others see something of the member's phone right now. */
  live?: boolean;
  dimmed?: boolean;
  onPress: () => void;
  children: ReactNode;
};

function Control({ live = false, ...rest }: ControlProps) {
  const { colors } = useTheme();
  return (
    <CallDisc {...rest} fill={live ? colors.bg2 : colors.bg1} border={live ? colors.magenta : colors.text2} />
  );
}

const styles = StyleSheet.create({
  // On a narrow phone they stand closer together, and none is cut off.
  row: { width: "100%", flexDirection: "row", justifyContent: "space-evenly" },
  column: { gap: 8 },
});
