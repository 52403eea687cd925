/** What clients earn when they refer a business. */
export const referralOffer = {
  title: 'Join us on LumraFX!',
  summary:
    'When you refer a business who becomes a verified LumraFX customer, both of you get £100 / $100 trade credit. The more you SHARE, the more you EARN.',
  customMessage:
    'You earn £100 / $100 cash when you refer a business who becomes a verified LumraFX customer. Businesses you refer get £100 / $100 trade credit too, to help them save on international payments. The more you SHARE, the more you EARN. Share with as many businesses in your network and earn more.',
};
