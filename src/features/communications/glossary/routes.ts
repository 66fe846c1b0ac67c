import { mount } from '@core/router/tree/mount';
import { ADMIN } from '@session/navigation/perspectives';

const glossary = { title: 'Glossary Terms', page: () => import('./screens/glossary.view') };

export const routes = [
  mount('about', {
    'glossary-terms': glossary,
    'glossary-terms.show': {
      layout: () => import('./screens/glossary-term.route'),
      page: () => import('./screens/glossary-term.view'),
    },
  }),
  mount(ADMIN, {
    'glossary-terms': { ...glossary, sidebar: { group: 'Reference', icon: 'glossary-term' } },
  }),
];
