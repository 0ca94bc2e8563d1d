import { StyleSheet, Text } from "react-native";

import type { ChatConversation } from "../../records";
import { CHAT_GROUP_DESCRIPTION_MAX_LENGTH, CHAT_GROUP_TITLE_MAX_LENGTH } from "../group-draft";
import { useConversationEdit } from "../use-conversation-edit";

import { Card } from "@/shell/ui/card";
import { InlineError } from "@/shell/ui/inline-error";
import { OptionChips } from "@/shell/ui/option-chips";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { TextField } from "@/shell/ui/text-field";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

const VISIBILITIES = [
  { value: "private", label: "По приглашению" },
  { value: "public", label: "Открыто для всех" },
] as const;

export function EditCard({ conversation }: { conversation: ChatConversation }) {
  const { colors } = useTheme();
  const { fields, change, saving, saved, error, save } = useConversationEdit(conversation);
  return (
    <Card style={styles.card}>
      <Text role="heading" style={[styles.heading, { color: colors.text0 }]}>
        {conversation.kind === "channel" ? "О канале" : "О группе"}
      </Text>
      <TextField
        aria-label="Название беседы"
        placeholder="Название"
        value={fields.title}
        onChangeText={(title) => change({ title })}
        maxLength={CHAT_GROUP_TITLE_MAX_LENGTH}
        readOnly={saving}
        isKept={saved}
      />
      <TextField
        aria-label="Описание беседы"
        placeholder="Описание (необязательно)"
        value={fields.description}
        onChangeText={(description) => change({ description })}
        maxLength={CHAT_GROUP_DESCRIPTION_MAX_LENGTH}
        readOnly={saving}
        isKept={saved}
        multiline
        style={styles.description}
      />
      <OptionChips
        label="Кто может войти"
        options={VISIBILITIES}
        value={fields.visibility}
        onChange={(visibility) => change({ visibility })}
        disabled={saving}
      />
      {error ? <InlineError message={error} /> : null}
      {saved ? (
        <Text accessibilityLiveRegion="polite" style={[styles.saved, { color: colors.success }]}>
          Сохранено.
        </Text>
      ) : null}
      <PrimaryButton label="Сохранить" tone="mint" busy={saving} onPress={save} />
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: 14 },
  heading: { fontFamily: fonts.bodyBold, fontSize: 17, lineHeight: 24 },
  description: { minHeight: 88 },
  saved: { fontFamily: fonts.bodySemiBold, fontSize: 14, lineHeight: 20 },
});
