import { StyleSheet, Text, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { PullToRefresh } from "@/platform/pull-to-refresh";
import { SelfUpdateSection } from "@/self-update/ui/self-update-section";
import { visibleServices, type Service } from "@/services/portal-services";
import { SearchEntry } from "@/services/search/ui/search-entry";
import { AccountCard } from "@/services/ui/account-card";
import { MemberLinks } from "@/services/ui/member-links";
import { QuickPinSettings } from "@/services/ui/quick-pin-settings";
import { ServiceGrid } from "@/services/ui/service-grid";
import { useServices } from "@/services/use-services";
import { Card } from "@/shell/ui/card";
import { LoadError, ReloadError } from "@/shell/ui/load-error";
import { useScreenTopInset } from "@/shell/ui/screen-top-inset";
import { ScrollingPage } from "@/shell/ui/scrolling-page";
import { ServiceGridSkeleton } from "@/shell/ui/skeletons";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { WebPortalButton } from "@/shell/ui/web-portal-button";
import { appCapabilities } from "@/shell/variant/app-variant";

export default function ServicesScreen() {
  const { colors } = useTheme();
  const top = useScreenTopInset();
  const { bottom } = useSafeAreaInsets();
  const { height } = useWindowDimensions();
  const { services, error, refreshing, retrying, refresh, retry } = useServices();
  const failure = error === null ? null : { message: error, retrying, onRetry: retry };
  return (
    <ScrollingPage
      contentContainerStyle={[styles.page, { paddingTop: top + 16, paddingBottom: bottom + 24 }]}
      refreshControl={<PullToRefresh refreshing={refreshing} onRefresh={refresh} color={colors.magenta} />}
    >
      <Header />
      {services ? (
        <>
          {failure ? <ReloadError {...failure} /> : null}
          <Services services={services} />
        </>
      ) : failure ? (
        <LoadError {...failure} />
      ) : (
        // As tall as the screen: signing out must not stand where a service is about to come.
        <View style={{ minHeight: height }}>
          <ServiceGridSkeleton />
        </View>
      )}
      <AccountCard />
      {appCapabilities().selfUpdate ? <SelfUpdateSection /> : null}
      <MemberLinks />
    </ScrollingPage>
  );
}

function Services({ services }: { services: readonly Service[] }) {
  const { colors } = useTheme();
  const visible = visibleServices(services);
  if (visible.length === 0) {
    return (
      <Card>
        <Text style={[styles.text, { color: colors.text1 }]}>Сервисы временно недоступны.</Text>
      </Card>
    );
  }
  return (
    <>
      <QuickPinSettings services={services} />
      <ServiceGrid services={visible} />
    </>
  );
}

function Header() {
  const { colors } = useTheme();
  return (
    <>
      <View style={styles.header}>
        <View style={styles.titleRow}>
          <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
            Сервисы
          </Text>
          <WebPortalButton variant="emblem" />
        </View>
        <Text style={[styles.text, { color: colors.text1 }]}>
          Блог-лента и сканер состава работают прямо здесь, остальные — на сайте Talinkora.
        </Text>
      </View>
      <SearchEntry />
    </>
  );
}

const styles = StyleSheet.create({
  page: { gap: 16, paddingHorizontal: 16 },
  header: { gap: 4 },
  titleRow: { flexDirection: "row", alignItems: "center", gap: 12 },
  title: { flex: 1, fontFamily: fonts.displayBold, fontSize: 24, lineHeight: 32 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
