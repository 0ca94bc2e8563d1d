export { WorkTaskPage as default } from "@/components/work-pages/work-task-page";
