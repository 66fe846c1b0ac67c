import type { Loadable } from '@core/tasks/loadable';
import { saveValues } from '@data/persistence/save-values';
import { IncidentSubscribers } from '@features/incidents/recipients/incident-subscribers';
import { RootCauseTree } from '@features/incidents/root-causes/root-cause-tree';
import { FileAttachments } from '@features/record-controls/attachments/file-attachments';
import { useUploadImage } from '@features/record-controls/attachments/use-upload-image';
import { CommentThread } from '@features/record-controls/comments/comment-thread';
import { formatJobLabel } from '@lib/labels/job-labels';
import { incidentTitle } from '@records/incidents/incident-title';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card, CardBody } from '@ui/cards/card';
import { InlineEditor } from '@ui/inline-editors/inline-editor';
import { MarkdownEditor } from '@ui/markdown-editor/markdown-editor';
import { MenuItem } from '@ui/overlays/menu';
import { RecordPage } from '@ui/page/record-page';
import { StatusBadge } from '@ui/status/status-badge';
import { Markdown } from '@ui/text/markdown';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CorrectTypeDialog, hasChoiceOfType } from './correct-type-dialog';
import { IncidentActionItems } from './incident-action-items';
import { IncidentDetails } from './incident-details';
import { IncidentParticipants } from './incident-participants';
import type { Incident, IncidentProps } from './incident-props';
import { IncidentTags } from './incident-tags';
import { PlanProduction } from './plan-production';
import { RelatedIncidents } from './related-incidents';
import { RequestComments } from './request-comments';
import { StatusCard } from './status-card';

/** The page of an incident. It is the same for each address that leads to the incident. */
export const IncidentPage = observer(function IncidentPage({ from }: { from: Loadable<Incident> }) {
  const [isCorrectingType, setCorrectingType] = useState(false);

  return (
    <RecordPage
      from={from}
      title="Incident"
      icon="incident"
      header={(incident) => ({
        title: incidentTitle(incident),
        subtitle: incident.jobProductionPlan && formatJobLabel(incident.jobProductionPlan),
        status: <StatusBadge status={incident.status} />,
        actions: incident.isEditable && (
          <BtnLinkTo to="~incidents.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ),
        menu: hasChoiceOfType(incident) && (
          <MenuItem icon="exchange" onClick={() => setCorrectingType(true)}>
            Correct the Type
          </MenuItem>
        ),
        aside: (
          <>
            <StatusCard incident={incident} />
            <IncidentDetails incident={incident} />
            <IncidentTags incident={incident} />
            <IncidentSubscribers id={incident.id} modelName={incident.modelName} />
          </>
        ),
        below: incident.jobProductionPlanId && <PlanProduction planId={incident.jobProductionPlanId} />,
      })}
    >
      {(incident) => (
        <>
          <Description incident={incident} />
          {incident.isA('safety-incident') && <IncidentParticipants incident={incident} />}
          <RootCauseTree incident={incident} />
          <IncidentActionItems incident={incident} />
          <RelatedIncidents incident={incident} />
          <RequestComments incident={incident} />
          <CommentThread on={incident} />
          <FileAttachments of={incident} />
          {isCorrectingType && (
            <CorrectTypeDialog incident={incident} onClose={() => setCorrectingType(false)} />
          )}
        </>
      )}
    </RecordPage>
  );
});

const Description = observer(function Description({ incident }: IncidentProps) {
  const uploadImage = useUploadImage();

  return (
    <Card title="Description">
      <CardBody>
        <InlineEditor
          label="Description"
          value={incident.description}
          display={incident.description && <Markdown text={incident.description} keepLineBreaks />}
          blankLabel="No description"
          isDisabled={!incident.isEditable}
          save={(description) => saveValues(incident, { description })}
        >
          {(field) => <MarkdownEditor {...field} uploadImage={uploadImage} />}
        </InlineEditor>
      </CardBody>
    </Card>
  );
});
