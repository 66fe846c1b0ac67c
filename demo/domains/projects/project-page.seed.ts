import type { Row } from '@demo/database/row';
import { seed, type SeedTools } from '@demo/engine/seed';
import { commentsSeed } from '../comments/comments.seed';
import { qualificationsSeed } from '../people/qualifications.seed';
import { projectsSeed } from './projects.seed';

const TALK = [
  'The county has signed the change order for the extra patching. Please book it to 4420.',
  'Thanks. I will have the quantities from the field by Friday.',
];

/** Adds everything on a project's pages except its money: the developer's numbers, comments, and the trailers that it allows. */
export const projectPageSeed = seed(
  'project-page',
  [projectsSeed, commentsSeed, qualificationsSeed],
  (tools) => {
    for (const project of tools.db.all('projects')) {
      addReferences(project);
      addTalk(project, tools);
      allowTrailers(project);
    }
  },
);

function addReferences(project: Row): void {
  const { db } = project;
  const [contract, section] = db.where('developer-reference-types', { developer: project.one('developer') });
  const number = `RC-${2600 + Number(project.id)}`;

  db.add('developer-references', { 'developer-reference-type': contract, subject: project, value: number });

  for (const plan of db.where('job-production-plans', { project })) {
    db.add('developer-references', {
      'developer-reference-type': section,
      subject: plan,
      value: `${number}-A`,
    });
  }
}

function addTalk(project: Row, { db, calendar }: SeedTools): void {
  const people = [project.one('project-manager'), project.one('estimator')];

  for (const [index, body] of TALK.entries()) {
    const at = calendar.at(-6, index === 0 ? '09:10' : '10:25');
    db.add('comments', {
      commentable: project,
      body,
      'created-by': people[index],
      'created-at': at,
      'updated-at': at,
    });
  }
}

function allowTrailers(project: Row): void {
  const [operator] = project.many('project-labor-classifications');

  for (const trailer of project.db.all('trailer-classifications').slice(0, 2)) {
    project.db.add('project-trailer-classifications', {
      project,
      'project-labor-classification': operator,
      'trailer-classification': trailer,
    });
  }
}
