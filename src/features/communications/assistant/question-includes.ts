/** What a question's page shows, asked for with every load and save of it. */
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
