export { WorkHome as default } from "@/components/work-pages/work-home";
