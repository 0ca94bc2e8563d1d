import { useRef, type ComponentProps, type Ref } from "react";
// eslint-disable-next-line @typescript-eslint/no-restricted-imports -- This is the one that all use.
import { StyleSheet, TextInput, type TextStyle } from "react-native";

import { fonts, hitTarget, radius } from "./theme";
import { useTheme } from "./use-theme";

import { startAnew } from "@/shell/second-press";
import { useUnfinishedWork } from "@/shell/unfinished-work";

type Props = Omit<ComponentProps<typeof TextInput>, "onChange"> & {
  ref?: Ref<TextInput>;
  /** What a screen reader says when the field gets the focus. */
  "aria-label": string;
  invalid?: boolean;
  /** What stands there is not only there: nothing is lost with the field. */
  isKept?: boolean;
};

/** The bordered text field of every form and of the chat; one of several lines starts at its top. */
export function TextField({ invalid = false, isKept = false, multiline = false, style, ...rest }: Props) {
  const { colors } = useTheme();
  const typed = useRef("");
  // Nobody misses what they looked for.
  const isSearch = rest.enterKeyHint === "search";
  useUnfinishedWork(() => !isSearch && !isKept && typed.current !== "" && rest.value !== "");
  return (
    <TextInput
      {...rest}
      onChange={({ nativeEvent }) => {
        typed.current = nativeEvent.text;
        startAnew();
      }}
      multiline={multiline}
      placeholderTextColor={colors.text1}
      selectionColor={colors.magenta}
      style={[
        styles.field,
        multiline && styles.multiline,
        multiline && growing,
        {
          color: colors.text0,
          backgroundColor: colors.bg1,
          borderColor: invalid ? colors.magenta : colors.glassBorder,
        },
        style,
      ]}
    />
  );
}

/** A browser's field has to be told to grow with its text; on the phone it does so anyway. */
const growing: TextStyle & { fieldSizing: "content" } = { fieldSizing: "content" };

const styles = StyleSheet.create({
  field: {
    minHeight: hitTarget,
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderWidth: 1,
    borderRadius: radius.sm,
    fontFamily: fonts.body,
    fontSize: 16,
  },
  multiline: { minHeight: 120, paddingVertical: 12, textAlignVertical: "top" },
});
