export { TabsLayout as default } from "@/shell/root/tabs-layout";
