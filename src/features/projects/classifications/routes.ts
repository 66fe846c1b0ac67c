import { type Attachment, mount } from '@core/router/tree/mount';
import { ADMIN, BRANCH } from '@session/navigation/perspectives';

const TITLES = {
  cost: 'Project Cost Classifications',
  resource: 'Project Resource Classifications',
  revenue: 'Project Revenue Classifications',
} as const;

type Kind = keyof typeof TITLES;

const attachments = (sidebar?: Attachment['sidebar']) =>
  Object.fromEntries(
    Object.entries(TITLES).map(([kind, title]) => [
      `project-${kind}-classifications`,
      {
        title,
        page: () => import('./screens/classifications.view').then(({ views }) => views[kind as Kind]),
        ...(sidebar && { sidebar }),
      },
    ]),
  );

const find = () => import('./screens/find-classification.route');

export const routes = [
  mount(BRANCH, attachments({ group: 'Reference', beside: 'Settings', icon: 'layers' })),
  mount(ADMIN, {
    ...attachments({ group: 'Reference', icon: 'layers' }),
    'project-cost-classifications.show': find,
    'project-revenue-classifications.show': find,
  }),
  mount('about', attachments()),
];
