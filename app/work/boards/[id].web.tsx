export { WorkBoardPage as default } from "@/services/work/ui/work-board-page";
