/*
 * Draws the fields of a new post: title, text with its counter, and the block of photos. The words
 * shown come from `state.draft`; what is typed goes to `composer.write`, one field at a time, and
 * nothing is kept here. Title and text are measured again on every render with the helpers for
 * drafts, so a field turns invalid while the member is still typing.
 */
import type { RefObject } from "react";
import { StyleSheet, Text, type TextInput } from "react-native";

import type { BlogComposer, BlogComposerState } from "../blog-composer";
import { blogTextCounter, isBlogTitleTooLong, type BlogTextCounter } from "../blog-draft";
import { ComposerPhotos } from "./composer-photos";

import { BLOG_POST_TITLE_MAX_LENGTH } from "@/contracts/blog";
import { FieldNote, FormField } from "@/shell/ui/form-field";
import { TextField } from "@/shell/ui/text-field";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  composer: BlogComposer;
  state: BlogComposerState;
  titleField: RefObject<TextInput | null>;
  /**
   * Also used here: the return key of the title moves the focus on to the text.
   */
  textField: RefObject<TextInput | null>;
};

/** What a new post is made of. */
export function ComposerForm({ composer, state, titleField, textField }: Props) {
  const { colors } = useTheme();
  const { title, text } = state.draft;
  // Measured without the spaces at the ends, as the title is sent, although the field goes on
  // showing them.
  const isTitleTooLong = isBlogTitleTooLong(title);
  // Counts the normalized text, not the raw one: "a", four line breaks and "b" make 4, because the
  // breaks shrink to two. The number can therefore stand still while blank lines are typed. Only
  // the tone "over" makes the field invalid; "warn" just changes the counter.
  const counter = blogTextCounter(text);
  return (
    <>
      <Text style={[styles.lead, { color: colors.text1 }]}>
        Пост увидят все участники портала — в ленте на сайте и в приложении.
      </Text>
      <FormField label="Заголовок — необязательно">
        <TextField
          ref={titleField}
          invalid={isTitleTooLong}
          aria-label="Заголовок"
          placeholder="О чём пост"
          value={title}
          onChangeText={(words) => composer.write({ title: words })}
          returnKeyType="next"
          submitBehavior="submit"
          onSubmitEditing={() => textField.current?.focus()}
        />
        {isTitleTooLong ? (
          <FieldNote>{`Заголовок длиннее ${BLOG_POST_TITLE_MAX_LENGTH} знаков — сократите его.`}</FieldNote>
        ) : null}
      </FormField>
      <FormField label="Текст">
        <TextField
          ref={textField}
          multiline
          invalid={counter.tone === "over"}
          aria-label="Текст поста"
          placeholder="Что происходит?"
          value={text}
          onChangeText={(words) => composer.write({ text: words })}
          style={styles.text}
        />
        <Counter {...counter} />
      </FormField>
      <ComposerPhotos composer={composer} state={state} />
    </>
  );
}

function Counter({ label, tone }: BlogTextCounter) {
  const { colors } = useTheme();
  // A screen reader hears the counter only near or past the limit. Before that the label changes
  // with nearly every key, and announcing it would talk over the typing.
  const isQuiet = tone === "quiet";
  return (
    <Text
      accessibilityLiveRegion={isQuiet ? "none" : "polite"}
      style={[styles.counter, isQuiet ? { color: colors.text1 } : [styles.strong, { color: colors.text0 }]]}
    >
      {label}
    </Text>
  );
}

const styles = StyleSheet.create({
  lead: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  // However long the text grows, its counter stays in sight.
  text: { minHeight: 160, maxHeight: 320 },
  counter: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  strong: { fontFamily: fonts.bodySemiBold },
});
