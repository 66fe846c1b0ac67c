import { validates } from '@core/validation/validates';
import { useQueryAll } from '@data/loading/use-query-all';
import { TrailerClassificationPicker } from '@features/record-controls/pickers/classification-pickers';
import type { Maybe } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import type { InputProps } from '@ui/inputs/input-props';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { projectScope } from './project-scope';

/** Chooses one of the project's own labor classifications. */
const ProjectLaborClassificationSelect = observer(function ProjectLaborClassificationSelect({
  projectId,
  ...props
}: InputProps<string, string | null> & { projectId: Maybe<string> }) {
  const load = useQueryAll('project-labor-classification', {
    filter: { project: projectId },
    include: 'labor-classification',
  });

  return (
    <Select<string>
      {...props}
      isClearable
      options={(load.value ?? []).map(({ id, laborClassification }) => ({
        value: id,
        label: laborClassification?.name ?? 'Unnamed',
      }))}
      emptyText="The project has no labor classifications yet"
      {...loadingProps(load)}
    />
  );
});

export const screens = referenceScreens(
  referenceList({
    type: 'project-trailer-classification',
    title: 'Trailer Classifications',
    kind: 'Trailer Classification',
    icon: 'trailer',
    about: 'The trailers that the project allows, and the wages of those who drive them.',
    query: {
      include:
        'project,trailer-classification,project-labor-classification,project-labor-classification.labor-classification',
    },
    scope: projectScope,
    canEdit: (route) => route.use(SessionUser).isMemberOfBranch,
    canDelete: () => true,
    fields: {
      trailerClassificationId: {
        label: 'Trailer classification',
        rules: validates.presence({ message: 'Must be present.' }),
        input: (props) => <TrailerClassificationPicker {...props} />,
        show: (_, tie) => tie.trailerClassification?.name,
      },
      projectLaborClassificationId: {
        label: 'Labor classification',
        input: (props, tie) => <ProjectLaborClassificationSelect {...props} projectId={tie.projectId} />,
        show: (_, tie) => tie.projectLaborClassification?.laborClassification?.name,
      },
    },
  }),
);
