import { StyleSheet, Text, View } from "react-native";

import type { CallPerson } from "../call-people";
import { PersonName } from "./person-name";

import { CallIcon } from "@/calls/ui/call-icon";
import { dark, fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { person: CallPerson; screen: boolean; overPicture: boolean };

/** The tiles don't grow with the phone's font size. */
const FONT_SCALE_MAX = 1.4;

/** Whose tile it is, along its lower edge. */
export function TileCaption({ person, screen, overPicture }: Props) {
  const { colors } = useTheme();
  const { muted, speaking, statusLine } = person;
  // Nobody knows how bright a picture is.
  const paper = speaking ? colors.cyan : overPicture ? colors.scrim : undefined;
  const ink = speaking ? colors.onAccent : overPicture ? dark.text0 : colors.text0;
  return (
    <View style={[styles.caption, overPicture && styles.over, { backgroundColor: paper }]}>
      <View style={styles.texts}>
        <PersonName
          person={person}
          before={screen ? "Экран · " : undefined}
          maxFontSizeMultiplier={FONT_SCALE_MAX}
          style={[styles.name, { color: ink }]}
        />
        {statusLine ? (
          <Text
            numberOfLines={1}
            maxFontSizeMultiplier={FONT_SCALE_MAX}
            style={[styles.status, { color: ink }]}
          >
            {statusLine}
          </Text>
        ) : null}
      </View>
      {muted ? (
        <View>
          <CallIcon name="microphone" size={18} color={ink} off />
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  over: { position: "absolute", bottom: 0 },
  caption: {
    width: "100%",
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: 6,
    paddingHorizontal: 10,
    paddingVertical: 5,
  },
  texts: { flexShrink: 1, alignItems: "center" },
  name: { fontFamily: fonts.bodySemiBold, fontSize: 14, lineHeight: 20 },
  status: { fontFamily: fonts.body, fontSize: 12, lineHeight: 16, textAlign: "center" },
});
