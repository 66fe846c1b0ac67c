import { DeveloperSelect } from '@features/organizations/developers/developer-select';
import { attributeRow } from '@features/plans/editor/attribute-rows';
import type { PlanEditor } from '@features/plans/editor/plan-editor';
import { TruckerPicker } from '@features/record-controls/pickers/organization-pickers';
import { canWork } from '@lib/hauling/who-can-work';
import { Inspectors } from './inspectors';
import { ProjectManager } from './project-manager';
import { TeamMemberSelect } from './team-member-select';

export const peopleEditors: PlanEditor[] = [
  attributeRow('People', 'plannerId', {}, (field, plan) => (
    <TeamMemberSelect {...field} customerId={plan.customerId} isClearable />
  )),
  { Editor: ProjectManager, card: 'People', keywords: ['project manager'] },
  attributeRow('People', 'developerId', { hint: "The project's owner.", keywords: ['owner'] }, (field) => (
    <DeveloperSelect {...field} isClearable />
  )),
  attributeRow('People', 'defaultTruckerId', { keywords: ['trucking company'] }, (field) => (
    <TruckerPicker {...field} only={canWork} isClearable searchesServer />
  )),
  { Editor: Inspectors, keywords: ['inspectors', 'people'] },
];
