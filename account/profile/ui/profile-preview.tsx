import { useEffect, useState } from "react";
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import { createProfilePhoto } from "../profile-photo";
import { displayNamePreview, normalizeStatusLineValue, type ProfileForm } from "../profile-rules";
import type { Profile } from "../use-profile";
import { AvatarSheet } from "./profile-avatar-sheet";

import { useStore } from "@/shell/store";
import { Button } from "@/shell/ui/button";
import { Card } from "@/shell/ui/card";
import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { InlineError } from "@/shell/ui/inline-error";
import { InlineNotice } from "@/shell/ui/inline-notice";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

const AVATAR_SIZE = 72;

/** The member as others will see them, and the way to another photo. */
export function ProfilePreview({ profile, form }: { profile: Profile; form: ProfileForm }) {
  const { colors } = useTheme();
  const [photo] = useState(() => createProfilePhoto(profile));
  const { busy, picture, notice, error } = useStore(photo);
  useEffect(() => photo.open(), [photo]);
  const [choosing, setChoosing] = useState(false);
  const { id, avatarUrl } = profile.record;
  const name = displayNamePreview(form);
  const status = normalizeStatusLineValue(form.statusLine);
  return (
    <Card style={styles.card}>
      <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
        Так вас видят другие
      </Text>
      <View style={styles.member}>
        <View style={styles.avatar}>
          <ChatAvatar id={id} name={name} uri={picture ?? avatarUrl} size={AVATAR_SIZE} />
          {busy ? (
            <View style={[styles.veil, { backgroundColor: colors.scrim }]}>
              <ActivityIndicator accessibilityLabel="Меняем фотографию" color={colors.mint} />
            </View>
          ) : null}
        </View>
        <View style={styles.texts}>
          <Text numberOfLines={2} style={[styles.name, { color: colors.text0 }]}>
            {name || "Без имени"}
          </Text>
          {status ? (
            <Text numberOfLines={2} style={[styles.status, { color: colors.text1 }]}>
              {status}
            </Text>
          ) : null}
        </View>
      </View>
      <Button
        label={avatarUrl ? "Сменить фотографию" : "Добавить фотографию"}
        disabled={busy}
        onPress={() => setChoosing(true)}
      />
      {notice === null ? null : <InlineNotice tone="cyan" message={notice} />}
      {error === null ? null : <InlineError message={error} />}
      <AvatarSheet
        visible={choosing}
        canRemove={Boolean(avatarUrl)}
        onClose={() => setChoosing(false)}
        onPickGallery={() => void photo.pickGallery()}
        onPickCamera={() => void photo.pickCamera()}
        onRemove={() => void photo.remove()}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: 14 },
  title: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 22 },
  member: { flexDirection: "row", alignItems: "center", gap: 14 },
  avatar: { overflow: "hidden", borderRadius: Math.round(0.3 * AVATAR_SIZE) },
  veil: { ...StyleSheet.absoluteFill, alignItems: "center", justifyContent: "center" },
  texts: { flex: 1, gap: 2 },
  name: { fontFamily: fonts.bodyBold, fontSize: 18, lineHeight: 24 },
  status: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
