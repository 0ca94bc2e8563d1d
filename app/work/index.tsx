export { WorkScreen as default } from "@/components/work/work-screen";
