export const CLASSIFICATION_QUERY = {
  include: 'developer,developer.broker',
  meta: {
    developer_trucker_certification_classification:
      'current_user_can_destroy,current_user_can_create_certifications',
  },
};
