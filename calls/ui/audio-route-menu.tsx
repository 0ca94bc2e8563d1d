import { StyleSheet, Text, View } from "react-native";

import { AUDIO_ROUTE_LABELS, type AudioRouteState, type CallAudioRoute } from "../audio-routes";

import { confirmTap } from "@/shell/ui/haptics";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { routes: AudioRouteState; onChoose: (route: CallAudioRoute) => void };

/** Where the sound can come out, to choose from. */
export function AudioRouteMenu({ routes, onChoose }: Props) {
  const { colors } = useTheme();
  return (
    <View role="menu" style={[styles.menu, { backgroundColor: colors.bg1, borderColor: colors.glassBorder }]}>
      {routes.available.map((route, index) => {
        const selected = route === routes.selected;
        return (
          <Touchable
            key={index}
            role="menuitem"
            aria-label={AUDIO_ROUTE_LABELS[route]}
            aria-selected={selected}
            onPress={() => {
              confirmTap();
              onChoose(route);
            }}
            style={styles.item}
          >
            <Text style={[styles.label, { color: selected ? colors.magenta : colors.text0 }]}>
              {AUDIO_ROUTE_LABELS[route]}
            </Text>
          </Touchable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  menu: { minWidth: 220, paddingVertical: 6, borderWidth: 1, borderRadius: radius.md, overflow: "hidden" },
  item: { minHeight: hitTarget + 4, justifyContent: "center", paddingHorizontal: 20, paddingVertical: 10 },
  label: { fontFamily: fonts.bodySemiBold, fontSize: 16, lineHeight: 22 },
});
