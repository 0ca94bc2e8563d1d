export { WorkBoardPage as default } from "@/components/work-pages/work-board-page";
