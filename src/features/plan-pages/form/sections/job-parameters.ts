import { ForemanEditor } from '@features/plan-crew/crew/foreman-editor';
import { peopleEditors } from '@features/plan-crew/people/people-editors';
import { textAreaRow, textRow } from '@features/plans/editor/attribute-rows';
import type { PlanEditor } from '@features/plans/editor/plan-editor';
import {
  businessUnitRow,
  certifiedWeigherRow,
  colorRow,
  JobNumberEditor,
  JobSiteEditor,
  ProjectEditor,
  RawJobNumberEditor,
  TemplateOrigin,
} from '../editors/job-editors';
import { PlanReferences } from '../editors/plan-references';
import { ReferenceData } from '../editors/reference-data';
import { TemplateName } from '../template-name';

export const jobParameters: PlanEditor[] = [
  { Editor: TemplateName, card: 'Job', keywords: ['template name'], when: (plan) => plan.isTemplate },
  textRow('Job', 'jobName'),
  { Editor: JobNumberEditor, card: 'Job', keywords: ['job number'] },
  { Editor: ProjectEditor, card: 'Job', keywords: ['project'] },
  { Editor: JobSiteEditor, card: 'Job', keywords: ['job site', 'address', 'location'] },
  businessUnitRow,
  { Editor: TemplateOrigin, card: 'Job', keywords: ['template'], when: (plan) => !!plan.templateId },

  ...peopleEditors,
  { Editor: ForemanEditor, card: 'People', keywords: ['foreman'] },
  certifiedWeigherRow,

  textAreaRow('Instructions', 'dispatchInstructions', { hint: 'Sent to drivers with their shift.' }),
  textAreaRow('Instructions', 'notes', { hint: 'For planners and the crew.' }),

  textRow('Other details', 'externalJobNumber'),
  { Editor: RawJobNumberEditor, card: 'Other details', keywords: ['job numbers on tickets'] },
  colorRow,
  { Editor: PlanReferences, keywords: ['developer references'], when: (plan) => !!plan.developerId },
  { Editor: ReferenceData, keywords: ['reference data', 'key', 'value'] },
];
