/*
 * Serves work spaces, boards, tasks and invitations from one list in memory. The reading routes
 * for spaces, boards and tasks go through `spacesOf`, so a record in a space the member does not
 * belong to gives the same 404 as one that does not exist. The join routes search all spaces by
 * token instead. Joining adds a role to the space, and from then on the other routes show it to
 * the member.
 */
import type { Portal } from "../portal";
import { PortalError } from "../server/portal-error";
import { seedSpaces, type StoredSpace, type StoredTask } from "./work-seed";

import type { WorkBoard, WorkInvitation, WorkSpace, WorkSpaceSummary } from "@/services/work/work-api";

const NEWCOMERS_ROLE = "Участник";

/** What a reply leaves out is null, where the app reads an empty text. */
type WithoutText<T, Name extends keyof T> = Omit<T, Name> & { [name in Name]: string | null };

export function workArea(portal: Portal): void {
  const { routes } = portal;
  let spaces: StoredSpace[] = [];
  // Roles live inside the spaces, so replacing the list also forgets everyone who joined since the
  // last seeding.
  portal.onSeed(({ kind }) => {
    spaces = kind === "full" ? seedSpaces() : [];
  });

  const spacesOf = (userId: string) => spaces.filter(({ roles }) => roles.has(userId));

  // Finished columns add nothing to the open count: the seeded festival has 5 open tasks in
  // «Подготовка» and 100 in «Кухня», which makes 105.
  routes.member("GET /work/spaces", (_exchange, { id }): WorkSpaceSummary[] =>
    spacesOf(id).map((space) => ({
      id: space.id,
      name: space.name,
      boardCount: space.boards.length,
      openTaskCount: space.boards
        .flatMap(({ columns }) => columns)
        .reduce((sum, { isDone, tasks }) => (isDone ? sum : sum + tasks.length), 0),
    })),
  );

  routes.member("GET /work/spaces/{id}", (exchange, { id }): WithoutText<WorkSpace, "description"> => {
    const space = found(spacesOf(id).find((candidate) => candidate.id === exchange.param("id")));
    // `taskCount` includes finished columns, unlike the open count in the list of spaces:
    // «Подготовка» has 6 here but only 5 open.
    return {
      name: space.name,
      description: space.description,
      boards: space.boards.map((board) => ({
        id: board.id,
        name: board.name,
        taskCount: board.columns.reduce((sum, { tasks }) => sum + tasks.length, 0),
      })),
    };
  });

  routes.member("GET /work/boards/{id}", (exchange, { id }): WorkBoard => {
    // A board does not know its space, so the member's role is attached while the space is still
    // at hand.
    const boards = spacesOf(id).flatMap((space) =>
      space.boards.map((board) => ({ ...board, role: space.roles.get(id) ?? "" })),
    );
    const { name, role, columns } = found(boards.find((board) => board.id === exchange.param("id")));
    // Tasks are cut down to what a board shows; descriptions, checklists and comments come from
    // the task route.
    return {
      name,
      role,
      columns: columns.map((column) => ({
        id: column.id,
        name: column.name,
        tasks: column.tasks.map(({ id: taskId, key, title }) => ({ id: taskId, key, title })),
      })),
    };
  });

  routes.member("GET /work/tasks/{id}", (exchange, { id }): StoredTask =>
    found(
      spacesOf(id)
        .flatMap(({ boards }) => boards.flatMap(({ columns }) => columns.flatMap(({ tasks }) => tasks)))
        .find((task) => task.id === exchange.param("id")),
    ),
  );

  // Looks beyond `spacesOf` because the person invited is usually not a member yet. A space
  // without an invitation holds undefined there, which no token text equals.
  const invitedTo = (token: string): StoredSpace => {
    const space = spaces.find(({ invitation }) => invitation === token);
    if (!space) throw new PortalError(404, "Приглашение больше не действует. Попросите новое.");
    return space;
  };

  // Only reads, so opening an invitation does not make anyone a member.
  routes.member("GET /work/join/{token}", (exchange, { id }): WorkInvitation => {
    const { name, roles } = invitedTo(exchange.param("token"));
    return { spaceName: name, alreadyMember: roles.has(id) };
  });

  routes.member("POST /work/join/{token}", (exchange, { id }) => {
    const { roles } = invitedTo(exchange.param("token"));
    // An existing role is kept: without this check, «Ведущая» following the link to her own space
    // would become «Участник».
    if (!roles.has(id)) roles.set(id, NEWCOMERS_ROLE);
  });
}

/**
 * Turns an empty search into a 404, so the routes can use the result without checking it again.
 */
function found<T>(record: T | undefined): T {
  if (record === undefined) throw new PortalError(404, "Этого здесь нет, или у вас нет доступа");
  return record;
}
