import { useEffect } from "react";
import { ScrollView, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { openService, openServiceHint } from "../open-service";
import { createServicesApi, serviceIconKind } from "../portal-services";
import type { QuickPin } from "../quick-pins";
import { quickPinsStore, useQuickPins, type QuickPinsStore } from "../quick-pins-store";
import { ServiceIcon } from "./service-icon";

import { FadingView, StillAtStart } from "@/platform/fading-view";
import { useSession } from "@/shell/session/session-context";
import { useRoomForCall } from "@/shell/ui/room-for-call";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";
import { appVariant } from "@/shell/variant/app-variant";

/** The pinned services above the tabs. It takes the place of the status bar's inset, and none without pins. */
export function QuickBar({ store = quickPinsStore }: { store?: QuickPinsStore }) {
  const { colors } = useTheme();
  const top = useSafeAreaInsets().top + useRoomForCall();
  const pins = useQuickPins(store);
  useReconciledPins(store, pins.length > 0);
  return (
    <StillAtStart>
      {pins.length > 0 ? (
        <FadingView
          role="toolbar"
          aria-label="Быстрый доступ к сервисам"
          style={[
            styles.bar,
            { paddingTop: top, backgroundColor: colors.bg0, borderBottomColor: colors.glassBorder },
          ]}
        >
          <ScrollView
            horizontal
            // While the member is typing below it, too.
            keyboardShouldPersistTaps="handled"
            showsHorizontalScrollIndicator={false}
            contentContainerStyle={styles.row}
          >
            {pins.map((pin) => (
              <PinChip key={pin.slug} pin={pin} />
            ))}
          </ScrollView>
        </FadingView>
      ) : null}
    </StillAtStart>
  );
}

/** Checks the pins against the server's list whenever the bar comes up with pins. */
function useReconciledPins(store: QuickPinsStore, hasPins: boolean): void {
  const { api } = useSession();
  useEffect(() => {
    if (!hasPins) return;
    let current = true;
    createServicesApi(api)
      .list()
      .then(
        (services) => {
          if (current) void store.reconcile(services);
        },
        () => undefined,
      );
    return () => {
      current = false;
    };
  }, [hasPins, store, api]);
}

function PinChip({ pin }: { pin: QuickPin }) {
  const { colors } = useTheme();
  const { webOrigin } = appVariant();
  return (
    <Touchable
      role="link"
      aria-label={pin.name}
      accessibilityHint={openServiceHint(pin, webOrigin)}
      onPress={() => openService(pin, webOrigin)}
      style={[styles.chip, { backgroundColor: colors.glass, borderColor: colors.glassBorder }]}
    >
      <View aria-hidden>
        <ServiceIcon kind={serviceIconKind(pin.slug)} size={20} />
      </View>
      <Text numberOfLines={1} style={[styles.name, { color: colors.text0 }]}>
        {pin.name}
      </Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  bar: { borderBottomWidth: StyleSheet.hairlineWidth },
  row: { gap: 6, paddingHorizontal: 12, paddingVertical: 4 },
  chip: {
    alignItems: "center",
    justifyContent: "center",
    gap: 2,
    minWidth: hitTarget,
    minHeight: hitTarget,
    maxWidth: 120,
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderWidth: 1,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  name: { fontFamily: fonts.bodySemiBold, fontSize: 11, lineHeight: 14 },
});
