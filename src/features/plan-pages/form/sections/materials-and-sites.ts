import { CostCodesCard } from '@features/plan-editing/cost-codes/cost-codes-card';
import { LocationsCard } from '@features/plan-editing/locations/locations-card';
import { MaterialSitesCard } from '@features/plan-editing/materials/material-sites-card';
import { MaterialsCard } from '@features/plan-editing/materials/materials-card';
import { RequiresMaterials } from '@features/plan-editing/materials/requires-materials';
import { TicketsCard } from '@features/plan-editing/materials/tickets/tickets-card';
import { RevenueItemsCard } from '@features/plan-editing/revenue-items/revenue-items-card';
import { type PlanEditor, UNTITLED } from '@features/plans/editor/plan-editor';

export const materialsAndSites: PlanEditor[] = [
  { Editor: RequiresMaterials, card: UNTITLED, keywords: ['requires materials'] },
  {
    Editor: MaterialsCard,
    keywords: ['material types', 'materials', 'quantity', 'quality control', 'nearby sites'],
    when: (plan) => plan.requiresMaterials,
  },
  {
    Editor: MaterialSitesCard,
    keywords: ['material sites', 'ticket maker'],
    when: (plan) => plan.requiresMaterials,
  },
  { Editor: LocationsCard, keywords: ['locations'] },
  { Editor: CostCodesCard, keywords: ['cost codes'] },
  {
    Editor: RevenueItemsCard,
    keywords: ['revenue items', 'project phases'],
    when: (plan) => !!plan.projectId,
  },
  {
    Editor: TicketsCard,
    keywords: ['ticket creation', 'one-click tickets', 'one click'],
    when: (plan) => plan.requiresMaterials,
  },
];
