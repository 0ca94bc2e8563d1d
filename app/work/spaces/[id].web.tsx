export { WorkSpacePage as default } from "@/components/work-pages/work-space-page";
