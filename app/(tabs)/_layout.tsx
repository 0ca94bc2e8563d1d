export { TabsLayout as default } from "@/root/tabs-layout";
