export { WorkSpacePage as default } from "@/services/work/ui/work-space-page";
