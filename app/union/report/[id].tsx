import { Stack, useLocalSearchParams } from "expo-router";

import { ReportForm } from "@/union/candidate/ui/report-form";
import { ReportThanks } from "@/union/candidate/ui/report-thanks";
import { useReport } from "@/union/candidate/use-report";

export default function UnionReportScreen() {
  const { id, name } = useLocalSearchParams<{ id: string; name?: string }>();
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Жалоба" }} />
      <ReportPage key={id} id={id} name={name} />
    </>
  );
}

function ReportPage({ id, name }: { id: string; name: string | undefined }) {
  const report = useReport(id);
  if (report.sent) return <ReportThanks />;
  return <ReportForm report={report} title={name ? `Жалоба на ${name}` : "Жалоба"} />;
}
