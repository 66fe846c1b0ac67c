import { useService } from '@core/services/use-service';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

/** Returns whether the user may create and edit projects. On a developer's pages, the server decides. */
export function useCanManageProjects(): boolean {
  const { developerId, developer } = useService(NavHierarchy);

  return !developerId || Boolean(developer?.meta.current_user_can_manage_projects);
}
