import { Stack } from "expo-router";
import { useRef } from "react";
import type { TextInput } from "react-native";

import { validateBlogDraft } from "@/blog/composer/blog-draft";
import { ComposerForm } from "@/blog/composer/ui/composer-form";
import { useBlogComposer } from "@/blog/composer/use-blog-composer";
import { FormPage } from "@/shell/ui/form-page";
import { PrimaryButton } from "@/shell/ui/primary-button";

/** For the notes below a field. */
const ROOM_BELOW_FIELD = 48;

export default function NewBlogPostScreen() {
  const titleField = useRef<TextInput>(null);
  const textField = useRef<TextInput>(null);
  const { composer, state } = useBlogComposer();
  const { draft, choosing, publishing, published, formError } = state;
  const isSent = publishing || published !== null;
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Новый пост" }} />
      <FormPage
        roomBelowField={ROOM_BELOW_FIELD}
        message={formError}
        footer={
          <PrimaryButton
            label="Опубликовать"
            spokenLabel={isSent ? "Публикуем пост" : undefined}
            busy={isSent}
            disabled={choosing}
            onPress={() => {
              void composer.publish();
              // What is too long may have been scrolled away.
              const mistake = validateBlogDraft(draft);
              if (mistake === "title_too_long") titleField.current?.focus();
              if (mistake === "text_too_long") textField.current?.focus();
            }}
          />
        }
      >
        <ComposerForm composer={composer} state={state} titleField={titleField} textField={textField} />
      </FormPage>
    </>
  );
}
