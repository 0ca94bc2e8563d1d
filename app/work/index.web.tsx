export { WorkHome as default } from "@/services/work/ui/work-home";
