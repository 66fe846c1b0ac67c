import type { RouteMember } from '@core/router/route-member';

/** Limits a reference list to the project of the page. */
export function projectScope(route: RouteMember) {
  const projectId = route.param('project_id');

  return { filter: { project: projectId }, values: { projectId } };
}
