export { WorkScreen as default } from "@/services/work/ui/work-screen";
