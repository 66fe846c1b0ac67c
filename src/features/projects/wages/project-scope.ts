import type { RouteMember } from '@core/router/route-member';

/** The project whose page a reference list stands on. */
export function projectScope(route: RouteMember) {
  const projectId = route.param('project_id');

  return { filter: { project: projectId }, values: { projectId } };
}
