/** The relationships that a question's page shows. Every load and save of the question includes them. */
export const QUESTION_INCLUDES = [
  'answers',
  'assigned-to',
  'asked-by',
  'answer',
  'answers.feedback',
  'answers.related-contents',
  'answers.related-contents.related-content',
  'created-by',
  'public-organization-scope',
].join(',');
