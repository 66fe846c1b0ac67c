import { crawlHints } from '@demo/engine/crawl-hints';

export const projectCrawlHints = crawlHints({
  neverEmpty: ['projects.show.estimate-sets'],
  routes: {
    'projects.show.revenue-items.show': {
      params: (db) => ({ revenue_item_id: db.all('project-revenue-items')[0] }),
    },
    'projects.show.phases.show': {
      params(db) {
        const [cost] = db.all('project-phase-cost-item-actuals');
        const item = cost?.one('project-phase-cost-item.project-phase-revenue-item');

        return {
          project_id: item?.one('project-phase.project'),
          project_phase_id: item?.one('project-phase'),
          project_phase_revenue_item_id: item,
          project_phase_revenue_item_actual_id: cost?.one('project-phase-revenue-item-actual'),
          project_phase_cost_item_id: cost?.one('project-phase-cost-item'),
          project_phase_cost_item_actual_id: cost,
        };
      },
    },
  },
});
