export { WorkTaskPage as default } from "@/services/work/ui/work-task-page";
