import { router } from "expo-router";
import { StyleSheet, Text, View } from "react-native";

import { openSite } from "@/services/open-service";
import { serviceUrl } from "@/services/portal-services";
import { Button } from "@/shell/ui/button";
import { Card } from "@/shell/ui/card";
import { LinkCard } from "@/shell/ui/link-card";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { appCapabilities, appVariant } from "@/shell/variant/app-variant";
import { SectionPage } from "@/wellness/ui/section-page";
import { ToolIcon } from "@/wellness/ui/tool-icon";
import { WELLNESS_SITE_SECTIONS, WELLNESS_TOOLS } from "@/wellness/wellness-tools";

export default function WellnessSectionScreen() {
  const { colors } = useTheme();
  return (
    <SectionPage
      title="Здоровье"
      about={
        <Text style={[styles.text, { color: colors.text1 }]}>
          Стоять у полки и разбирать мелкий шрифт не нужно.
        </Text>
      }
    >
      {WELLNESS_TOOLS.map((tool) => (
        <ToolCard key={tool.key} tool={tool} />
      ))}
      {appCapabilities().siteServiceLinks ? <SiteSections /> : null}
    </SectionPage>
  );
}

function ToolCard({ tool }: { tool: (typeof WELLNESS_TOOLS)[number] }) {
  const { title, text, route, icon } = tool;
  const { colors } = useTheme();
  return (
    <LinkCard label={`${title}. ${text}`} onPress={() => router.push(route)}>
      <View style={styles.tool}>
        <ToolIcon kind={icon} color={colors.magenta} />
        <View style={styles.toolText}>
          <Text style={[styles.toolTitle, { color: colors.text0 }]}>{title}</Text>
          <Text style={[styles.text, { color: colors.text1 }]}>{text}</Text>
        </View>
      </View>
    </LinkCard>
  );
}

function SiteSections() {
  const { colors } = useTheme();
  return (
    <Card style={styles.site}>
      <Text role="heading" style={[styles.toolTitle, { color: colors.text0 }]}>
        Остальное — на сайте
      </Text>
      <Text style={[styles.text, { color: colors.text1 }]}>
        Ограничения, корзина и рецепты пока живут на сайте. Ограничения важны и для ответа сканера: без них
        вердикт считается по умолчанию портала.
      </Text>
      {WELLNESS_SITE_SECTIONS.map(({ key, title, path }) => (
        <Button
          key={key}
          label={title}
          hint="Откроется на сайте Talinkora в браузере"
          onPress={() => void openSite(serviceUrl(appVariant().webOrigin, path))}
        />
      ))}
    </Card>
  );
}

const styles = StyleSheet.create({
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  tool: { flexDirection: "row", alignItems: "center", gap: 16 },
  toolText: { flex: 1, gap: 4 },
  toolTitle: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 22 },
  site: { gap: 12 },
});
