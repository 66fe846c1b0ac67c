import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { useCanManageProjects } from '@features/projects/frame/use-can-manage-projects';
import { MarginMatrix } from '@features/projects/margins/margin-matrix';
import { joinPresent } from '@lib/text/join';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { Switch } from '@ui/inputs/switch';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedSoFar } from '@ui/states/loaded-so-far';
import { ProjectFilterInfo } from '../project-list-filter';
import { ProjectsRoute } from './projects.route';

export const ProjectsView = routeView(ProjectsRoute, ({ route, screen, modelTask }) => {
  const formatWhen = useFormatWhen();
  const store = useService(Store);
  const canManage = useCanManageProjects();

  const filterInfo = useComputedTask(route.scope, (scopeFilters) =>
    saveValues(store.create('project-model-filter-info'), {
      filterKeys: 'developer,project_manager,estimator',
      scopeFilters,
    }),
  );

  function showAllDays() {
    screen.changeParam('jobStartOnMin', null);
    screen.changeParam('jobStartOnMax', null);
  }

  return (
    <PageLayout
      title="Projects"
      icon="project"
      toolbar={
        <ProjectFilterInfo value={filterInfo}>
          <ListFilters screen={screen}>
            <Switch
              label="Margin matrix"
              value={screen.isShowingMarginMatrix}
              onChange={(isShowing) => (screen.isShowingMarginMatrix = isShowing)}
            />
          </ListFilters>
        </ProjectFilterInfo>
      }
      actions={
        canManage && (
          <BtnLinkTo to="~projects.new" variant="primary" icon="plus">
            New Project
          </BtnLinkTo>
        )
      }
    >
      {screen.isShowingMarginMatrix && (
        <>
          <LoadedSoFar pages={modelTask}>
            The margins are those of the {modelTask.records.length} projects loaded so far.
          </LoadedSoFar>
          <MarginMatrix projectIds={modelTask.records.map(({ id }) => id)} />
        </>
      )}
      <LoadedList
        aria-label="Projects"
        from={modelTask}
        empty={emptyOrNoMatches(screen, {
          icon: 'project',
          title: screen.showsAll ? 'No projects yet' : 'No projects with plans on these days',
          description: route.isOfCustomer && 'New ones are made on the branch’s page “Projects”.',
          action: !screen.showsAll && <Btn onClick={showAllDays}>Show All Projects</Btn>,
        })}
      >
        {(project) => (
          <ListItem
            link={{ to: '~projects.show', params: { project_id: project.id } }}
            title={project.name}
            subtitle={joinPresent(
              [project.number, project.developer?.name, project.projectManager?.name],
              ' · ',
            )}
            aside={
              project.isActive === false ? (
                <Badge>Inactive</Badge>
              ) : (
                project.dueOn && <span className="max-sm:hidden">Due {formatWhen(project.dueOn)}</span>
              )
            }
          />
        )}
      </LoadedList>
    </PageLayout>
  );
});
